/** The longest pause between two keys of a scanner, in milliseconds. */
const PAUSE = 50;

/** No hand presses so many keys in a row that fast; "123" and Enter can be one movement of four fingers. */
const SHORTEST = 4;

type KeyPress = Pick<KeyboardEvent, "key" | "timeStamp" | "repeat" | "ctrlKey" | "metaKey" | "altKey">;

/**
 * Tells the keys of a barcode scanner from those of a hand. It gets every key pressed in a field, each with what stands
 * there before it, and at the Enter of a scan gives the code and what stood there before its first key.
 */
export function createScannerKeys<Before>() {
  let run: { code: string; until: number; before: Before } | undefined;
  return ({ key, timeStamp, ...press }: KeyPress, before: Before): { code: string; before: Before } | undefined => {
    // Scanners type capitals with it.
    if (key === "Shift") return undefined;
    const last = run && timeStamp <= run.until ? run : undefined;
    run = undefined;
    // A key held down repeats itself as fast as a scanner types.
    if (press.repeat || press.ctrlKey || press.metaKey || press.altKey) return undefined;
    if (key === "Enter") return last && last.code.length >= SHORTEST ? last : undefined;
    if (key.length > 1) return undefined;
    run = { code: (last?.code ?? "") + key, until: timeStamp + PAUSE, before: last ? last.before : before };
    return undefined;
  };
}
