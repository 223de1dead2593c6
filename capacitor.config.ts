import type { CapacitorConfig } from '@capacitor/cli'

export default {
  appId: 'invalid.vantelo.app',
  appName: 'Vantelo',
  webDir: 'dist',
  // Newer Android draws apps under its status bar, where web views don't know how high it is.
  android: { adjustMarginsForEdgeToEdge: 'auto' },
  plugins: {
    // The app closes it itself, once the first page stands.
    SplashScreen: { launchAutoHide: false, backgroundColor: '#FFFFFF' },
    StatusBar: { overlaysWebView: false, style: 'LIGHT', backgroundColor: '#FFFFFF' },
    // Requests go out from the phone itself, so the back end need not admit pages of another address.
    CapacitorHttp: { enabled: true },
  },
} satisfies CapacitorConfig
