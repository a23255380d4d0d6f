export type ClinicPrefix = "PT" | "Q" | "RX" | "MED" | "DOC" | "INV" | "EQ" | "TSK";

/**
 * An id such as "PT-26-4821" that is none of the `taken`. The letter of a device's series keeps two devices apart:
 * "PT-26-B4821". When a year has used up the numbers of four digits, it goes on with five.
 */
export function newClinicId(prefix: ClinicPrefix, taken: Iterable<string | undefined> = [], series = ""): string {
  const start = `${prefix}-${String(new Date().getFullYear()).slice(-2)}-${series}`;
  const used = new Set<number>();
  for (const id of taken) if (id?.startsWith(start)) used.add(Number(id.slice(start.length)));

  for (let lowest = 1000; ; lowest *= 10) {
    const count = lowest * 9;
    const drawn = Math.floor(Math.random() * count);
    for (let step = 0; step < count; step++) {
      const number = lowest + ((drawn + step) % count);
      if (!used.has(number)) return start + number;
    }
  }
}
