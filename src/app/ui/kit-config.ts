/** One look on every platform; the phone's back button is answered by the shell. */
export const kitConfig = {
  mode: 'md',
  rippleEffect: false,
  hardwareBackButton: false,
  scrollAssist: false,
  scrollPadding: false,
  useSetInputAPI: true,
} as const;
