const UNIT_ALIASES = {
  pcs: ["nos", "no", "pcs", "pc", "piece", "pieces", "unit", "units", "u", "pce", "ea"],
  packet: ["pkt", "packet", "packets", "pkts", "pack", "pac"],
  box: ["box", "boxes", "bx"],
  dozen: ["dz", "doz", "dozen", "dozens"],
  case: ["case", "cases", "peti", "ctn", "carton", "cartons", "cs"],
  bag: ["bag", "bags", "bori"],
  kg: ["kg", "kgs", "kilo", "kilogram", "kilograms"],
  g: ["g", "gm", "gms", "gram", "grams", "grm"],
  l: ["l", "ltr", "ltrs", "litre", "litres", "liter", "liters", "lt"],
  ml: ["ml", "mlt"],
  m: ["mtr", "m", "meter", "meters", "metre", "metres", "mtrs"],
  ft: ["ft", "feet"],
};

const UNIT_BY_WORD = new Map(
  Object.entries(UNIT_ALIASES).flatMap(([unit, words]) => words.map((word) => [word, unit])),
);

/** All but the letters of the first word, which "KGS-KILOGRAMS" and "Kilograms (Kg)" only say again. */
const REST = /(?<=[a-z]{2}) *[-(].*|[^a-z]/g;

/** The stock unit that a word such as "Nos." or "Peti" stands for. */
export const unitOf = (text: string) => UNIT_BY_WORD.get(text.toLowerCase().replace(REST, ""));
