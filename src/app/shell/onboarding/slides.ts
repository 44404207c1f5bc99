/** Texts are translation keys. */
export interface OnboardingSlide {
  picture: string;
  header: string;
  subheader?: string;
  description: string;
  /** What its button says, when it is the last slide. */
  action?: string;
}

const START = 'onboarding.getstarted';

const introduction: readonly OnboardingSlide[] = [
  {
    picture: 'assets/onboarding/screen1.png',
    header: 'onboarding.slide1.header',
    description: 'onboarding.slide1.description',
  },
  {
    picture: 'assets/onboarding/screen2.png',
    header: 'onboarding.slide2.header',
    subheader: 'onboarding.slide2.subheader',
    description: 'onboarding.slide2.description',
  },
  {
    picture: 'assets/onboarding/screen3.png',
    header: 'onboarding.slide3.header',
    description: 'onboarding.slide3.description',
    action: START,
  },
];

/** A phone will ask about notifications next: the client hears before what they are good for. */
export const slidesOn = (platform: string): readonly OnboardingSlide[] => [
  ...introduction,
  {
    picture: 'assets/onboarding/screen4.png',
    header: 'onboarding.slide4.header',
    description: `onboarding.slide4.description.${platform}`,
    action: START,
  },
];
