import type { CapacitorConfig } from '@capacitor/cli';

// iOS shows a push in the foreground only when it is told to. Android would then show it beside the app's own copy.
const isIos = process.argv.includes('ios');

const config = {
  appId: 'example.orvexa.app',
  appName: 'Orvexa',
  webDir: 'dist/app',
  plugins: {
    PushNotifications: { presentationOptions: isIos ? ['badge', 'sound', 'banner', 'list'] : [] },
    LocalNotifications: { smallIcon: 'ic_notification' },
    // the app is light, also on a dark phone: clock and battery stand on white
    SystemBars: { style: 'LIGHT' },
  },
  experimental: {
    ios: {
      spm: {
        // or Swift's package manager takes them for Firebase's own packages of the same names
        packageOptions: {
          '@capacitor-firebase/analytics': { symlink: true },
          '@capacitor-firebase/crashlytics': { symlink: true },
        },
      },
    },
  },
} satisfies CapacitorConfig;

export default config;
