/** A number with its English noun: "1 item", "3 items". */
export const counted = (count: number, noun: string, many = `${noun}s`) => `${count} ${count === 1 ? noun : many}`;
