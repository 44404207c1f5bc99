interface HandlerRegistration {
  removeHandler(): void;
}

const handlers = new Set<{ readonly handler: unknown }>();

/** Who wants to hear of a change of locale. The engine has one locale, so nobody ever does. */
export const localization = {
  addLocaleChangeHandler(handler: unknown): HandlerRegistration {
    const entry = { handler };
    handlers.add(entry);
    return { removeHandler: () => void handlers.delete(entry) };
  },
};
