/** An ISO time as the clock of this device showed it. */
export const localTime = (time: string) => new Date(time).toLocaleString("en-IN");
