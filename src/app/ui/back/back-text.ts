/** The translation key of a screen's name beside a back arrow, by the screen's route. */
export const backTextOf = (route: string): string =>
  `components.app.pathTo${route.charAt(0).toUpperCase()}${route.slice(1)}`;
