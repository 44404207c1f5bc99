import { Directive, input } from '@angular/core';
import { drawIn, pictureAt } from '../pictures/picture-at';

const pictures = new Map<string, Promise<Element | null>>();

/** Each address is fetched once, unless that fails. */
function cachedPictureAt(address: string): Promise<Element | null> {
  let picture = pictures.get(address);
  if (!picture) {
    picture = pictureAt(address);
    pictures.set(address, picture);
    void picture.then((found) => found ?? pictures.delete(address));
  }
  return picture;
}

/** Draws like the kit's own icon, whose life cycle held up the first screen. */
class IconElement extends HTMLElement {
  /** The kit's toast gives its picture as `icon`. */
  static readonly observedAttributes = ['src', 'icon', 'color'];
  private readonly inside = this.attachShadow({ mode: 'open' });

  connectedCallback(): void {
    this.role ??= 'img';
  }

  attributeChangedCallback(name: string, previous: string | null, value: string | null): void {
    if (name !== 'color') return void this.draw(name, value);
    if (previous) this.classList.remove('ion-color', `ion-color-${previous}`);
    if (value) this.classList.add('ion-color', `ion-color-${value}`);
  }

  private async draw(attribute: string, address: string | null): Promise<void> {
    const picture = address ? await cachedPictureAt(address) : null;
    if (this.getAttribute(attribute) === address) drawIn(this.inside, picture);
  }
}

// elsewhere in the kit its own icon may have been there first
if (!customElements.get('ion-icon')) customElements.define('ion-icon', IconElement);

@Directive({
  // eslint-disable-next-line @angular-eslint/directive-selector
  selector: 'ion-icon',
  host: { '[attr.src]': 'src()', '[attr.color]': 'color()' },
})
export class IonIcon {
  readonly src = input<string | null>();
  readonly color = input<string | null>();
}
