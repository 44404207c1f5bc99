import { DOCUMENT, Injectable, inject } from '@angular/core';

/** Adds outside scripts and style sheets to the page when they are first needed, each only once. */
@Injectable({ providedIn: 'root' })
export class LazyLoadingScriptService {
  private readonly page = inject(DOCUMENT);
  private readonly loads = new Map<string, Promise<true>>();

  /** Resolves once the script has run. After a failure the next call tries again. */
  loadScriptAsync(url: string): Promise<true> {
    return this.load(url, () => {
      const script = Object.assign(this.page.createElement('script'), { src: url, async: true, defer: true });
      return this.page.body.appendChild(script);
    });
  }

  loadStyleAsync(url: string): Promise<true> {
    return this.load(url, () => {
      const link = Object.assign(this.page.createElement('link'), { rel: 'stylesheet', href: url });
      return this.page.head.appendChild(link);
    });
  }

  /** For a script that came but never got to work: the next call fetches it again. */
  forgetScript(url: string): void {
    this.loads.delete(url);
    for (const script of this.page.querySelectorAll<HTMLScriptElement>('script[async]'))
      if (script.getAttribute('src') === url) script.remove();
  }

  private load(url: string, add: () => HTMLElement): Promise<true> {
    const known = this.loads.get(url);
    if (known) return known;
    const load = new Promise<true>((loaded, failed) => {
      const element = add();
      element.onload = () => loaded(true);
      element.onerror = () => {
        this.loads.delete(url);
        element.remove();
        failed(new Error(`${url} could not be loaded`));
      };
    });
    this.loads.set(url, load);
    return load;
  }
}
