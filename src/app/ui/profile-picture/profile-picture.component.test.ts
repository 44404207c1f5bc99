/*
 * Checks that the initials' drawing is valid XML, and that the component falls back from photo to
 * letters to silhouette. The second test is one sequence: each step builds on the signals and
 * addresses that the one before left.
 */
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { commonIcons } from '@core/common-icons';
import { PROFILE_PICTURES } from '@core/tokens';
import { letterPicture } from './letter-picture';
import { ProfilePictureComponent } from './profile-picture.component';

afterEach(() => vi.restoreAllMocks());

it.each([
  ['ab', 'AB'],
  ['abc', 'AB'],
  ['-', '-'],
  ['a&', 'A&'],
  ['<b', '<B'],
])('the letter picture of %s is valid and reads %s', (initials, text) => {
  // Parsed as XML, an unescaped `&` or `<` would break the drawing, and the text would not read as
  // expected.
  const picture = new DOMParser().parseFromString(letterPicture(initials), 'image/svg+xml');
  expect(picture.querySelector('text')?.textContent).toBe(text);
});

it('releases a former picture, and takes the next best for a broken one', () => {
  let count = 0;
  // Numbered addresses tell which drawing is shown and whether a new one was made.
  vi.spyOn(URL, 'createObjectURL').mockImplementation(() => `blob:${++count}`);
  const release = vi.spyOn(URL, 'revokeObjectURL').mockImplementation(() => {});
  const avatar$ = new Subject<string>();
  TestBed.configureTestingModule({ providers: [{ provide: PROFILE_PICTURES, useValue: { avatar$ } }] });
  const fixture = TestBed.createComponent(ProfilePictureComponent);
  const image: HTMLImageElement = fixture.nativeElement.querySelector('img');
  const shown = (initials: string) => {
    fixture.componentRef.setInput('profile', { id: '', initials });
    fixture.detectChanges();
    return image.getAttribute('src');
  };

  expect([shown(''), shown('AB'), shown('CD')]).toEqual([commonIcons.default_avatar, 'blob:1', 'blob:2']);
  // Changing AB to CD releases blob:1 alone; blob:2 is still on view, and empty initials never
  // made an address.
  expect(release.mock.calls).toEqual([['blob:1']]);
  avatar$.next('data:image/png;base64,');
  expect(shown('CD')).toBe('data:image/png;base64,');
  image.dispatchEvent(new Event('error'));
  // Still blob:2: the initials are the same text, so the effect hasn't run again.
  expect(shown('CD')).toBe('blob:2');
  image.dispatchEvent(new Event('error'));
  expect(shown('CD')).toBe(commonIcons.default_avatar);
});
