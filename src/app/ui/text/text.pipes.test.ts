/*
 * Runs the text pipes directly, without a template, and compares the strings they return. The
 * cases cover codes that occur more than once, markup hidden in the text, and texts that are no
 * translation keys. Only the list needs a further step, since its result is a wrapped value and no
 * string.
 */
import { TestBed } from '@angular/core/testing';
import { type PipeTransform, SecurityContext, type Type } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { TranslateService, provideTranslateService } from '@ngx-translate/core';
import { EllipsisSingleWordPipe } from './ellipsis-single-word.pipe';
import { ColorPipe, LinkPipe, ListPipe, MultilinePipe } from './markup.pipes';
import { TranslateOrTextPipe } from './translate-or-text.pipe';

/**
 * The pipes call inject() in their fields, which throws outside an injection context, so a bare
 * new would not do.
 */
const pipe = <T extends PipeTransform>(type: Type<T>): T => TestBed.runInInjectionContext(() => new type());

describe('text pipes', () => {
  beforeEach(() => TestBed.configureTestingModule({ providers: [provideTranslateService()] }));

  it('replace every occurrence of a code', () => {
    expect(pipe(MultilinePipe).transform('%nl%a%eonl%%nl%b%eonl%')).toBe('<p>a</p><p>b</p>');
    expect(pipe(ColorPipe).transform('%danger%x%eodanger% %danger%y%eodanger%')).toBe(
      '<span class="danger">x</span> <span class="danger">y</span>',
    );
    // The link codes vanish and the text is split at both separators, which leaves what stands
    // before, in and after the link.
    expect(pipe(LinkPipe).transform('Read %link%%sep%the terms%sep%%eolink% first')).toEqual([
      'Read ',
      'the terms',
      ' first',
    ]);
  });

  it('trust the icons of a list, not its text', () => {
    const markup = pipe(ListPipe).transform('%ul%%li%one<img src=x onerror=alert(1)>%eoli%%eoul%', true);
    // For a value already marked as trusted, sanitize only unwraps it. A missing onerror therefore
    // shows that the pipe cleaned the text before it added the icons.
    const html = TestBed.inject(DomSanitizer).sanitize(SecurityContext.HTML, markup);
    expect(html).toContain('<ul><li><ion-icon');
    expect(html).not.toContain('onerror');
  });

  it.each([
    ['Strategy', '<span class="truncate block">Strategy</span>'],
    [
      '<img/src=x/onerror=alert(1)>',
      '<span class="truncate block">&lt;img/src=x/onerror=alert(1)&gt;</span>',
    ],
    ['two words', 'two words'],
  ])('cut the single word %s short', (text, markup) => {
    // The tag with slashes for spaces holds no white space, so it counts as a single word and is
    // escaped.
    expect(pipe(EllipsisSingleWordPipe).transform(text)).toBe(markup);
  });

  it('translate what is a key and show the rest as it is', () => {
    const translations = TestBed.inject(TranslateService);
    translations.setTranslation('en', { 'chart.period': '{{0}} days', chart: 'Chart' });
    translations.use('en');
    expect(pipe(TranslateOrTextPipe).transform('chart.period', { 0: 7 })).toBe('7 days');
    // For an unknown key instant gives back the key itself, which here is the text to show.
    expect(pipe(TranslateOrTextPipe).transform('TSLA.nq')).toBe('TSLA.nq');
    expect(pipe(TranslateOrTextPipe).transform('')).toBe('');
  });
});
