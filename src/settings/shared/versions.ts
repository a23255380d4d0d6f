/** The version that this build carries. */
export const builtVersion = (): string => "1.0.4";

/** A version as it is compared and signed: "v1.2" is "1.2". */
export const withoutV = (version: string) => version.replace(/^v/i, "");

/** Compares two versions part by part: -1 when the first one is older, 1 when it is newer. */
export function cmpVer(first: string, second: string): -1 | 0 | 1 {
  const [one, other] = [first, second].map((version) => withoutV(version).split("."));
  for (let part = 0; part < Math.max(one.length, other.length); part++) {
    const texts = [one[part] ?? "", other[part] ?? ""];
    const [a, b] = texts.map(Number);
    const isText = Number.isNaN(a) || Number.isNaN(b);
    if (isText ? texts[0] !== texts[1] : a !== b) return (isText ? texts[0] < texts[1] : a < b) ? -1 : 1;
  }
  return 0;
}
