import { createAction } from '@ngrx/store';

export const clearAdvice = createAction('[VexoAdvising] Clean Store');
