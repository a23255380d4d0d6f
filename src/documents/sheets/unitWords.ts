const UNIT_ALIASES = {
  pcs: ["nos", "no", "pcs", "pc", "piece", "pieces", "unit", "units", "u", "pce", "ea", "each", "nag", "नग", "पीस"],
  packet: ["pkt", "packet", "packets", "pkts", "pack", "pac", "पैकेट"],
  box: ["box", "boxes", "bx", "डिब्बा"],
  dozen: ["dz", "doz", "dozen", "dozens", "दर्जन"],
  case: ["case", "cases", "peti", "ctn", "carton", "cartons", "cs"],
  bag: ["bag", "bags", "bori", "katta", "बोरी", "कट्टा"],
  kg: ["kg", "kgs", "kilo", "kilogram", "kilograms", "किलो", "केजी", "किग्रा"],
  g: ["g", "gm", "gms", "gram", "grams", "grm", "ग्राम", "ग्रा"],
  l: ["l", "ltr", "ltrs", "litre", "litres", "liter", "liters", "lt", "लीटर", "लिटर", "ली", "लि"],
  ml: ["ml", "mlt", "मिली"],
  m: ["mtr", "m", "meter", "meters", "metre", "metres", "mtrs", "मीटर", "मी"],
  ft: ["ft", "feet", "फुट", "फ़ुट", "फीट", "फ़ीट"],
};

const UNIT_BY_WORD = new Map(
  Object.entries(UNIT_ALIASES).flatMap(([unit, words]) => words.map((word) => [word, unit])),
);

/** All but the letters of the first word, which "KGS-KILOGRAMS" and "Kilograms (Kg)" only say again. */
const REST = /(?<=[a-z]{2}) *[-(].*|[^\p{L}\p{M}]/gu;

/** The stock unit that a word such as "Nos." or "Peti" stands for. */
export const unitOf = (text: string) => UNIT_BY_WORD.get(text.normalize().toLowerCase().replace(REST, ""));
