/** The longest pause between two keys of a scanner, in milliseconds; one without a cable may take longer. */
export const PAUSE = 50;
const LONGEST_PAUSE = 150;
/** Within a barcode that an item has it may stop once, for so long. */
const LONGEST_STOP = 1000;

/** No hand presses so many keys in a row that fast; "123" and Enter can be one movement of four fingers. */
const SHORTEST = 4;
/** No printed barcode is shorter. */
const SHORTEST_BARCODE = 8;
/** What a fast run of keys has to look like to be a barcode that nobody knows. */
const BARCODE = /^\d{8}\S*$/;
/** A shop's own code, such as "T-7007". No figure and hardly a name looks so, and a slow scanner may take its time. */
const OWN_CODE = /^(?=.*\d)(?=.*[a-z])\S+$/i;

type KeyPress = Pick<
  KeyboardEvent,
  "key" | "code" | "timeStamp" | "repeat" | "shiftKey" | "ctrlKey" | "metaKey" | "altKey"
>;

interface Scan<Before> {
  code: string;
  before: Before;
  /** Else it is a scan only when an item has the code. */
  isSure: boolean;
}

const shortest = (code: string, isFast: boolean) => (isFast || OWN_CODE.test(code) ? SHORTEST : SHORTEST_BARCODE);

/** The sign that a scanner meant: on a Hindi keyboard its digits and letters arrive as Hindi ones. */
function signOf({ key, code, shiftKey }: Pick<KeyPress, "key" | "code" | "shiftKey">): string {
  if (/^[ -~]$/.test(key)) return key;
  const [, digit, letter] = /^(?:(?:Digit|Numpad)(\d)|Key([A-Z]))$/.exec(code) ?? [];
  return digit ?? (shiftKey ? letter : letter?.toLowerCase()) ?? (key.length === 1 ? key : "");
}

/**
 * Tells the keys of a barcode scanner from those of a hand. It gets every key pressed in a field, each with what stands
 * there before it, and at the Enter of a scan gives the code and what stood there before its first key.
 */
export function createScannerKeys<Before>() {
  type Keys = { code: string; before: Before };
  let run: (Keys & { at: number; isFast: boolean; start?: Keys }) | undefined;
  return (press: KeyPress, before: Before, knows?: (code: string) => boolean): Scan<Before> | undefined => {
    const { key, timeStamp: at } = press;
    // Scanners type capitals with it.
    if (key === "Shift") return undefined;
    const start = run && at - run.at <= LONGEST_STOP ? { code: run.code, before: run.before } : undefined;
    const last = run && at - run.at <= LONGEST_PAUSE ? run : { code: "", at, isFast: true, before, start };
    const isFast = last.isFast && at - last.at <= PAUSE;
    run = undefined;
    // A key held down repeats itself as fast as a scanner types.
    if (press.repeat || press.ctrlKey || press.metaKey || press.altKey) return undefined;
    const sign = key === "Enter" ? "" : signOf(press);
    if (sign) run = { ...last, code: last.code + sign, at, isFast };
    if (key !== "Enter") return undefined;
    const whole = last.start && last.code && { ...last.start, code: last.start.code + last.code };
    if (whole && BARCODE.test(whole.code) && knows?.(whole.code)) return { ...whole, isSure: false };
    if (last.code.length < shortest(last.code, isFast)) return undefined;
    return { code: last.code, before: last.before, isSure: isFast && BARCODE.test(last.code) };
  };
}
