/** A number with its English noun: "1 item", "3 items". */
export const counted = (count: number, noun: string) => `${count} ${noun}${count === 1 ? "" : "s"}`;
