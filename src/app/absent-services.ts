import type { Provider } from '@angular/core';
import { PROFILE_PICTURES, type ProfilePictures } from '@core/tokens';

const nothing = () => {};
const pictures: ProfilePictures = { getAvatar: nothing };

/** What this build lacks: each answers as if it were switched off, so that whoever asks goes on. */
export const absentServices: Provider[] = [{ provide: PROFILE_PICTURES, useValue: pictures }];
