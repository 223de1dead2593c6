/** The phone's own command line reads it; the app id stands only here. */
export default {
  appId: 'invalid.vantelo.app',
  appName: 'Vantelo',
  webDir: 'dist',
  plugins: {
    // The app closes it itself, once the first page stands.
    SplashScreen: { launchAutoHide: false, backgroundColor: '#FFFFFF' },
    // Dark clock and battery, whatever the phone's own theme is.
    SystemBars: { style: 'LIGHT' },
    StatusBar: { overlaysWebView: false, style: 'LIGHT', backgroundColor: '#FFFFFF' },
    // Requests go out from the phone itself, so the back end need not admit pages of another address.
    CapacitorHttp: { enabled: true },
  },
}
