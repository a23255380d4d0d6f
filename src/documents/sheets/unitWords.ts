const UNIT_ALIASES = {
  pcs: ["nos", "no", "pcs", "pc", "piece", "pieces", "unit", "units", "u", "pce", "ea", "each", "nag", "नग", "पीस"],
  packet: ["pkt", "packet", "packets", "pkts", "pack", "pac", "पैकेट"],
  box: ["box", "boxes", "bx", "डिब्बा"],
  dozen: ["dz", "doz", "dozen", "dozens", "दर्जन"],
  case: ["case", "cases", "peti", "ctn", "carton", "cartons", "cs"],
  bag: ["bag", "bags", "bori", "katta", "बोरी", "कट्टा"],
  kg: ["kg", "kgs", "kilo", "kilogram", "kilograms", "किलो", "केजी"],
  g: ["g", "gm", "gms", "gram", "grams", "grm", "ग्राम"],
  l: ["l", "ltr", "ltrs", "litre", "litres", "liter", "liters", "lt", "लीटर", "लिटर"],
  ml: ["ml", "mlt"],
  m: ["mtr", "m", "meter", "meters", "metre", "metres", "mtrs", "मीटर"],
  ft: ["ft", "feet"],
};

/**
 * A word as it sounds. The scripts of India have the same letters in the same order: "કિલો" and "కిలో" are "किलो". Some write
 * a vowel long, and a last letter without any: "ಲೀಟರ್" is "लिटर".
 */
const asItSounds = (word: string) =>
  word
    .replace(/[\u0980-\u0d7f]/g, (letter) => String.fromCharCode(0x900 + (letter.charCodeAt(0) % 0x80)))
    .replace(/ी/g, "ि")
    .replace(/[ॆै]/g, "े")
    .replace(/ॊ/g, "ो")
    .replace(/्$/, "");

const UNIT_BY_WORD = new Map(
  Object.entries(UNIT_ALIASES).flatMap(([unit, words]) => words.map((word) => [asItSounds(word), unit])),
);

/** What is counted, weighed or measured by one word for each. A packet, a box or a bag may also be what holds the goods. */
export const MEASURE_WORDS = (["pcs", "dozen", "kg", "g", "l", "ml", "m", "ft"] as const).flatMap(
  (unit) => UNIT_ALIASES[unit],
);

/** All but the letters of the first word, which "KGS-KILOGRAMS" and "Kilograms (Kg)" only say again. */
const REST = /(?<=[a-z]{2}) *[-(].*|[^\p{L}\p{M}]/gu;

/** The stock unit that a word such as "Nos." or "Peti" stands for. */
export const unitOf = (text: string) => UNIT_BY_WORD.get(asItSounds(text.toLowerCase().replace(REST, "")));

/** Whether a unit holds many of what may have the price: a bag of sugar, and not a kilogram. */
export const isPack = (unit = "") => ["box", "case", "bag", "dozen"].includes(unit);

/** A word at the end of a heading, as in "Stock (Kg)", or that behind the price of one, as in "Rate / Sq.ft". */
const AT_END = /(?<!\bsq[. ]*)(?<![\p{L}\p{M}])((?!units?\b)[\p{L}\p{M}]{2,})[.) ]*$/iu;
const PER = /(?:\/|\bper\b) *((?! |units?\b|item|each)[\p{L}\p{M}. ]+)/iu;

/** "Stock (bori 50 kg)" is counted in bags. */
const SIZE_OF_PACK = /(?<=[\p{L}\p{M}] *)(?<!(?:\/|\bper) *)\b\d[\d.]* *[\p{L}\p{M}]+(?=[.) ]*$)/iu;

/** The unit that a heading names for the figures below it, or else the word: "coil". */
export function unitIn(heading = ""): string | undefined {
  const per = PER.exec(heading)?.[1] ?? "";
  // Areas are no stock unit, so such a price is for none of them.
  if (/^sq/i.test(per)) return "sq";
  return (
    unitOf(per) ??
    unitOf(AT_END.exec(heading.replace(SIZE_OF_PACK, ""))?.[1] ?? "") ??
    (per.trim().toLowerCase() || undefined)
  );
}
