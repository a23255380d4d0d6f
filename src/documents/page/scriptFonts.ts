import bengali from "@fontsource-variable/noto-sans-bengali/files/noto-sans-bengali-bengali-wght-normal.woff2?url";
import devanagari from "@fontsource-variable/noto-sans-devanagari/files/noto-sans-devanagari-devanagari-wght-normal.woff2?url";

const FONTS = [
  {
    family: "Noto Sans Devanagari",
    file: devanagari,
    letters: /[\u0900-\u097f]/,
    range: "U+0900-097F,U+200C-200D,U+25CC",
  },
  {
    family: "Noto Sans Bengali",
    file: bengali,
    letters: /[\u0980-\u09ff]/,
    range: "U+0964-0965,U+0980-09FF,U+200C-200D,U+25CC",
  },
];

/** The program's own fonts for the Hindi, Marathi and Bengali in a text: not every device has them. */
export function scriptFonts(text: string): { family: string; face: string }[] {
  return FONTS.filter(({ letters }) => letters.test(text)).map(({ family, file, range }) => ({
    family,
    face: `@font-face{font-family:"${family}";font-weight:100 900;src:url("${file}") format("woff2");unicode-range:${range}}`,
  }));
}

/** Letters apart, as headings have them; the letters of Hindi and Bengali hang on one line, which that would cut. */
export const letterSpacing = (text: string, pixels: number) => (scriptFonts(text).length ? 0 : pixels);

/** The same as a style for a page. */
export const spaced = (text: string, pixels: number) => `letter-spacing:${letterSpacing(text, pixels)}px`;
