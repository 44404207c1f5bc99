/*
 * Tests DateWriter against a real translation service filled per test, and the splitting of a
 * duration into units. Each writer call sets up the test module with one language, so further
 * services are injected only after it.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService, provideTranslateService } from '@ngx-translate/core';
import { LocaleService } from '../locale/locale.service';
import { DateWriter } from './date-writer';
import { dayjs } from './dates';
import { TimeSpan, timeSpans } from './time-span';

describe('DateWriter', () => {
  // Months count from 0, so this is 5 January, a Tuesday. It is 14:30 on the device's clock, which
  // keeps the expected texts the same in every time zone.
  const january = new Date(2027, 0, 5, 14, 30);

  function writer(language = 'de', texts: Record<string, string> = {}): DateWriter {
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    const translations = TestBed.inject(TranslateService);
    translations.setTranslation(language, texts);
    translations.use(language);
    return TestBed.inject(DateWriter);
  }

  it.each([
    [undefined, '05.01.2027'],
    ['longDate', '05.01.2027 - 14:30'],
    ['dateTime', '05.01.2027 14:30'],
    ['no such format', '05.01.2027'],
  ])('writes the format %s', (format, text) => {
    expect(writer().write(january, format)).toBe(text);
  });

  it('takes the names of months and days from the translations', () => {
    const german = writer('de', {
      'utils.ccc.january': 'Jän',
      'utils.full.january': 'Jänner',
      'utils.Tu': 'Di',
      'utils.Tuesday': 'Dienstag',
    });
    expect(german.write(january, 'monthAbrDate')).toBe('05 Jän 2027');
    expect(german.writePattern(dayjs(january), 'dd dddd MMMM YYYY')).toBe('Di Dienstag Jänner 2027');
  });

  it('writes Arabic with the names of its own locale, and has no format with a time', () => {
    const arabic = writer('ar');
    expect(arabic.write(january, 'monthDay')).toBe('05 يناير');
    expect(arabic.write(january, 'dateTime')).toBe('05.01.2027');
  });

  it('writes nothing for no date', () => {
    const dates = writer();
    // Zero is falsy, so it gives an empty text and not a day in 1970.
    expect([null, undefined, '', 0].map((value) => dates.write(value))).toEqual(['', '', '', '']);
  });

  it('takes off the time zone of the server or of the device', () => {
    const dates = writer();
    // No server zone has been set yet, so nothing is taken off; with 3 set below, 14:30 becomes
    // 11:30.
    expect(dates.write(january, 'longDate', 'GMT')).toBe('05.01.2027 - 14:30');
    TestBed.inject(LocaleService).setServerTimeZone('3');
    expect(dates.write(january, 'longDate', 'GMT')).toBe('05.01.2027 - 11:30');
    // The expected text is computed because it depends on the zone of the device that runs the
    // test.
    expect(dates.write(january, 'longDate', 'LOCAL')).toBe(dayjs(january).utc().format('DD.MM.YYYY - HH:mm'));
  });
});

// 90061 is 86400 + 3600 + 60 + 1, one of each unit from day to second. Down to minutes, the last
// second is dropped; eight days make one week and one day.
it.each([
  [90061, undefined, { dd: 1, hh: 1, mm: 1, ss: 1 }],
  [90061, TimeSpan.MINUTE, { dd: 1, hh: 1, mm: 1 }],
  [8 * 86400, undefined, { w: 1, dd: 1 }],
  [0, undefined, undefined],
  [-5, undefined, undefined],
])('splits %i seconds down to %s', (seconds, smallest, spans) => {
  const none = { y: 0, mn: 0, w: 0, dd: 0, hh: 0, mm: 0, ss: 0 };
  // An undefined expectation stays undefined here, since zero and negative durations give no
  // record at all.
  expect(timeSpans(seconds * 1000, smallest)).toEqual(spans && { ...none, ...spans });
});
