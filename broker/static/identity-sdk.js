// Stands in for the web SDK of the identity service: a page with two buttons. Submitting completes the step that
// the access token names.
const broker = new URL('/', document.currentScript.src);
const BUTTON = 'display: block; width: 16rem; margin: 1rem auto; padding: 0.75rem; border: 1px solid';

// The page calls `init`, registers its handlers on the builder, then calls `build` and `launch`.
// All handlers share the one list that `init` creates.
window.snsWebSdk = {
  init(token) {
    const listeners = [];
    const tell = (type, payload) => listeners.forEach((listener) => listener(type, payload));
    const reviewed = (reviewResult) =>
      tell('idCheck.applicantReviewComplete', { reviewStatus: 'completed', reviewResult });

    // the broker answers when its review is done
    const handIn = (way) =>
      fetch(new URL(`identity/${way}?token=${encodeURIComponent(token)}`, broker), { method: 'POST' });

    // The review's result is told only after the broker has answered, so the page finds the new
    // state when it asks. Unlike `submit`, this announces no pending review first.
    async function fail() {
      await handIn('fail');
      reviewed({ reviewAnswer: 'RED', reviewRejectType: 'RETRY' });
    }

    async function submit() {
      tell('idCheck.onApplicantSubmitted', { reviewStatus: 'pending' });
      await handIn('submit');
      reviewed({ reviewAnswer: 'GREEN' });
    }

    // Assigning a string to `style` works because browsers pass it on to the style's `cssText`.
    const button = (textContent, onclick) =>
      Object.assign(document.createElement('button'), { textContent, onclick, style: BUTTON });

    const builder = {
      onMessage(handler) {
        listeners.push(handler);
        return builder;
      },
      on(name, handler) {
        // These handlers get the payload alone, and only for their own event, while those of
        // `onMessage` get the type of each event too.
        listeners.push((type, payload) => type === name && handler(payload));
        return builder;
      },
      withConf: () => builder,
      build() {
        let place;
        return {
          launch(element) {
            place = typeof element === 'string' ? document.querySelector(element) : element;
            place.replaceChildren(
              button('Submit', () => void submit()),
              button('Fail', () => void fail()),
            );
          },
          // Does nothing if `launch` was never called, as there is no place yet.
          destroy: () => place?.replaceChildren(),
        };
      },
    };
    return builder;
  },
};
