/** Capacitor reads these settings when it builds the phone projects. The app's id stands only here. */
export default {
  appId: 'invalid.vantelo.app',
  appName: 'Vantelo',
  webDir: 'dist',
  plugins: {
    // The app itself closes the splash screen, shortly after it has opened the first page.
    SplashScreen: { launchAutoHide: false, backgroundColor: '#FFFFFF' },
    // "LIGHT" draws clock and battery in dark colours, whatever the phone's own theme is.
    SystemBars: { style: 'LIGHT' },
    StatusBar: { overlaysWebView: false, style: 'LIGHT', backgroundColor: '#FFFFFF' },
    // The phone itself sends the requests in place of the web view. So the back end needn't admit requests from pages
    // of another address.
    CapacitorHttp: { enabled: true },
  },
}
