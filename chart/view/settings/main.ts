export type * from './subjects';
