import { Directive, TemplateRef, ViewContainerRef, effect, inject, input, untracked } from '@angular/core';

/** Builds its content anew whenever the key changes. */
@Directive({ selector: '[kxRecreateViewKey]' })
export class RecreateViewKeyDirective {
  readonly kxRecreateViewKey = input<unknown>();

  constructor() {
    const template = inject(TemplateRef);
    const container = inject(ViewContainerRef);
    effect(() => {
      this.kxRecreateViewKey();
      untracked(() => {
        container.clear();
        container.createEmbeddedView(template);
      });
    });
  }
}
