import "./fonts.css";

/** The wizard's typefaces, each followed by a face of the device that takes the same room until it has loaded. */
export const WIZARD_FONT_STACK = [
  '"Plus Jakarta Sans"',
  '"Plus Jakarta Sans Fallback"',
  '"Noto Sans Devanagari"',
  '"Noto Sans Devanagari Fallback"',
  '"Noto Sans Bengali"',
  '"Noto Sans Bengali Fallback"',
  "system-ui",
  "sans-serif",
].join(", ");
