import { InjectionToken, type Type } from '@angular/core';
import type { Dayjs } from '@core/text/dates';
import type { ModalOptions as KitOptions } from '@ionic/angular';
import { slideInModalAnimation, slideOutModalAnimation } from './modal-animations';

/**
 * Style classes; each gives a modal its share of the screen's height. The scale is whole, so a new modal takes the
 * one it needs.
 */
export enum ModalSize {
  FIVE = 'five-percent',
  TEN = 'ten-percent',
  FIFTEEN = 'fifteen-percent',
  TWENTY = 'twenty-percent',
  TWENTYFIVE = 'twenty-five-percent',
  QUARTER = 'quarter-screen',
  THIRTY = 'thirty-percent',
  THIRTYTHREE = 'thirty-three-percent',
  THIRD = 'one-third-screen',
  THIRTYFIVE = 'thirty-five-percent',
  FORTY = 'forty-percent',
  FORTYFIVE = 'forty-five-percent',
  FIFTY = 'fifty-percent',
  HALF = 'half-screen',
  FIFTYFIVE = 'fifty-five-percent',
  SIXTY = 'sixty-percent',
  SIXTYFIVE = 'sixty-five-percent',
  SIXTYSIX = 'sixty-six-percent',
  TWOTHIRDS = 'two-thirds-screen',
  SEVENTY = 'seventy-percent',
  SEVENTYFIVE = 'seventy-five-percent',
  THREEQUARTERS = 'three-quarters-screen',
  EIGHTY = 'eighty-percent',
  EIGHTYFIVE = 'eighty-five-percent',
  NINETY = 'ninety-percent',
  NINETYFIVE = 'ninety-five-percent',
  HUNDRED = 'hundred-percent',
  FULL = 'full-screen',
  CALENDARMULTITIME = 'calendar-multitime',
  CALENDARMULTI = 'calendar-multi',
  CALENDARSINGLETIME = 'calendar-singletime',
  CALENDARSINGLE = 'calendar-single',
}

/** The kit's options for a modal, its component apart. */
export type ModalBehavior = Partial<Omit<KitOptions, 'component' | 'componentProps'>>;

export interface ModalOptions extends ModalBehavior {
  component?: Type<unknown>;
  /** Inputs of the shown component. */
  props?: Record<string, unknown>;
  size?: ModalSize;
  modalClass?: string;
  rangeSelection?: boolean;
  showTimePicker?: boolean;
  minDate?: Dayjs | undefined;
  maxDate?: Dayjs | undefined;
}

export const defaultModalOptions = {
  size: ModalSize.FULL,
  modalClass: 'kx-modal',
  enterAnimation: slideInModalAnimation,
  leaveAnimation: slideOutModalAnimation,
} satisfies ModalOptions;

/** The same for `ModalOpener`: a page that slides in over the whole screen. */
export const slidingPage = {
  classes: [defaultModalOptions.modalClass, defaultModalOptions.size],
  enterAnimation: slideInModalAnimation,
  leaveAnimation: slideOutModalAnimation,
};

export const MODAL_CONFIG = new InjectionToken('modal_config_token', {
  factory: () => ({
    STATIC: {
      COOKIE: 'cookie-modal',
      'NO-CONNECTIVITY-MODAL': 'no-connectivity-modal',
      'WELCOME-TOUR': 'welcome-tour-modal',
    },
  }),
});
