import { Directive, inject } from '@angular/core';
import { BrowserService } from './browser.service';

/** The links in the markup below open beside the app, so that a form stays as it is. */
@Directive({ selector: '[kxLinksBeside]', host: { '(click)': 'follow($event)' } })
export class LinksBesideDirective {
  private readonly browser = inject(BrowserService);

  protected follow(event: Event): void {
    const link = event.target instanceof Element && event.target.closest('[href]');
    if (!link) return;
    event.preventDefault();
    this.browser.openBeside(link.getAttribute('href'));
  }
}
