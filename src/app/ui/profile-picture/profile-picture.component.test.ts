import { TestBed } from '@angular/core/testing';
import { commonIcons } from '@core/common-icons';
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
  const picture = new DOMParser().parseFromString(letterPicture(initials), 'image/svg+xml');
  expect(picture.querySelector('text')?.textContent).toBe(text);
});

it('releases a former picture, and takes the silhouette for a broken one', () => {
  let count = 0;
  vi.spyOn(URL, 'createObjectURL').mockImplementation(() => `blob:${++count}`);
  const release = vi.spyOn(URL, 'revokeObjectURL').mockImplementation(() => {});
  const fixture = TestBed.createComponent(ProfilePictureComponent);
  const image: HTMLImageElement = fixture.nativeElement.querySelector('img');
  const shown = (initials: string) => {
    fixture.componentRef.setInput('profile', { id: '', initials });
    fixture.detectChanges();
    return image.getAttribute('src');
  };

  expect([shown(''), shown('AB'), shown('CD')]).toEqual([commonIcons.default_avatar, 'blob:1', 'blob:2']);
  expect(release.mock.calls).toEqual([['blob:1']]);
  image.dispatchEvent(new Event('error'));
  expect(shown('CD')).toBe(commonIcons.default_avatar);
});
