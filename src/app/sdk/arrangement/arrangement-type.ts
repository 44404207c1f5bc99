/** The screens of copy trading that the server arranges. */
export enum ArrangementType {
  Top = 0,
  Rating = 1,
  Subscriptions = 2,
  MyStrategy = 3,
  ContestRating = 4,
}
