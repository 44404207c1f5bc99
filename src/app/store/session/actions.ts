/*
 * Declares the action that leads the app to the login screen.
 */
import { createAction } from '@ngrx/store';

export const navigateToAuthentication = createAction('[Connectivity] Navigate to Authentication');
