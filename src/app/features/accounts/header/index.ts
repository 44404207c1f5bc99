// All of this is in the first load.

export { type UserProfileCardData, initialsOf, profileCardOf } from './profile-card';
export { ProfileHeaderComponent } from './profile-header.component';
export { ProfileHeaderService } from './profile-header.service';
export { UserProfileCardComponent } from './user-profile-card.component';
