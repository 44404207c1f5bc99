/**
 * Sorts ideas by direction: long is 0, short 1, flat 2.
 */
export enum IdeaType {
  Long,
  Short,
  Flat,
}

export interface Idea {
  readonly type: IdeaType;
}
