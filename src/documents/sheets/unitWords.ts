const UNIT_ALIASES = {
  pcs: ["nos", "no", "pcs", "pc", "piece", "pieces", "unit", "units", "u", "pce", "ea"],
  packet: ["pkt", "packet", "packets", "pkts", "pack"],
  box: ["box", "boxes", "bx"],
  dozen: ["dz", "doz", "dozen"],
  case: ["case", "cases", "peti", "ctn", "carton", "cartons", "cs"],
  bag: ["bag", "bags", "bori"],
  kg: ["kg", "kgs", "kilo", "kilogram"],
  g: ["g", "gm", "gms", "gram", "grams", "grm"],
  l: ["l", "ltr", "ltrs", "litre", "liter", "lt"],
  ml: ["ml"],
  m: ["mtr", "m", "meter", "metre", "mtrs"],
  ft: ["ft", "feet"],
};

const UNIT_BY_WORD = new Map(
  Object.entries(UNIT_ALIASES).flatMap(([unit, words]) => words.map((word) => [word, unit])),
);

/** The stock unit that a word such as "Nos." or "Peti" stands for. */
export const unitOf = (text: string) => UNIT_BY_WORD.get(text.toLowerCase().replace(/[^a-z]/g, ""));
