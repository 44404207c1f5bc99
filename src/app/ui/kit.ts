import { initialize } from '@ionic/core/components';
import { defineCustomElement as defineFrame } from '@ionic/core/components/ion-app.js';

/** One look on every platform; the phone's back button is answered by the shell. */
export const kitConfig = {
  mode: 'md',
  rippleEffect: false,
  hardwareBackButton: false,
  scrollAssist: false,
  scrollPadding: false,
  useSetInputAPI: true,
} as const;

// The kit is no part of the first load. Whatever shows one of its elements waits for this file: they ask for the
// configuration as they are made. The page's frame stands by now, and begins to follow taps, focus and keyboard.
initialize(kitConfig);
defineFrame();
