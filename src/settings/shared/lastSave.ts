const timeOfDay = new Intl.DateTimeFormat("en-IN", { hour: "numeric", minute: "2-digit" });

/** Says when the business was last saved. */
export const autoSaved = (lastSaved: string) => `Auto-saved ${timeOfDay.format(new Date(lastSaved))}`;
