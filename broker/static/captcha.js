// Stands in for the script of the captcha service: a box to tick, which gives a token.
{
  const boxes = [];
  const token = () => `captcha-${crypto.randomUUID()}`;

  window.grecaptcha = {
    ready: (then) => then(),
    execute: async () => token(),
    render(place, { callback }) {
      const box = Object.assign(document.createElement('input'), { type: 'checkbox' });
      box.style.cssText = 'width: 24px; height: 24px';
      box.onchange = () => {
        box.disabled = true;
        callback(token());
      };
      const label = document.createElement('label');
      label.style.cssText = 'display: flex; gap: 12px; padding: 24px; border: 1px solid; border-radius: 4px';
      label.append(box, 'I am not a robot');
      place.append(label);
      return boxes.push(box) - 1;
    },
    reset: (widget) => Object.assign(boxes[widget], { checked: false, disabled: false }),
  };
}
