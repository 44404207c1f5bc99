/*
 * Slides a modal's wrapper in from the right while the backdrop fades in, and plays the same
 * animation backwards to leave.
 */
import { type Animation, createAnimation } from '@ionic/core/components';

/** The page comes in from the right while what lies under it darkens. */
export function slideInModalAnimation(modal: HTMLElement): Animation {
  // A modal without a shadow root is searched directly.
  const root = modal.shadowRoot ?? modal;
  const backdrop = createAnimation()
    .addElement(root.querySelector('ion-backdrop')!)
    .fromTo('opacity', '0.01', 'var(--backdrop-opacity)');
  const content = createAnimation()
    .addElement(root.querySelectorAll('.modal-wrapper'))
    .beforeStyles({ opacity: 1 })
    .fromTo('transform', 'translateX(100%)', 'translateX(0%)');
  return createAnimation()
    .addElement(modal)
    .easing('ease-out')
    .duration(150)
    .addAnimation([backdrop, content]);
}

/**
 * Built from the entry, so a changed duration or distance there changes the exit as well.
 */
export const slideOutModalAnimation = (modal: HTMLElement): Animation =>
  slideInModalAnimation(modal).direction('reverse');
