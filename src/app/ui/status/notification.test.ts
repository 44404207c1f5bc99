/*
 * Checks that a server's words given as text parameters reach the page as plain characters, in
 * both the banner and the info dialog. The translation puts them between bold marks, so each
 * component must turn those into markup and yet leave the tags inside the parameter alone.
 */
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TranslateService, provideTranslateService } from '@ngx-translate/core';
import { InfoModalComponent } from '../modal/info-modal.component';
import { NotificationComponent } from './notification.component';

const said = { what: '<a href="https://elsewhere">A&B</a><img src="x">' };

it.each<[string, Type<unknown>, object]>([
  ['notification', NotificationComponent, { header: 'k', headerParams: said, text: 'k', textParams: said }],
  [
    'info',
    InfoModalComponent,
    { titleText: 'k', titleTextParams: said, descriptionText: 'k', descriptionTextParams: said },
  ],
])("the %s shows a server's words as they are", async (input, component, model) => {
  // Empty methods are enough, as nothing checked here depends on sizes.
  vi.stubGlobal(
    'ResizeObserver',
    class {
      observe() {}
      disconnect() {}
    },
  );
  TestBed.configureTestingModule({
    providers: [provideTranslateService()],
  });
  const translations = TestBed.inject(TranslateService);
  translations.setTranslation('en', { k: '%b%{{what}}%eob%' });
  translations.use('en');
  const fixture = TestBed.createComponent(component);
  fixture.componentRef.setInput(input, model);
  await fixture.whenStable();
  const bold = (fixture.nativeElement as HTMLElement).querySelectorAll('b');
  // One bold part for the heading and one for the text below it. Were the parameter read as
  // markup, textContent would be only 'A&B'.
  expect([...bold].map(({ textContent }) => textContent)).toEqual([said.what, said.what]);
});
