import { IS_HATU } from "@/base/config";

const ALL_LANGS = [
  { code: "en", label: "English" },
  { code: "hi", label: "हिन्दी" },
  { code: "bn", label: "বাংলা" },
  { code: "mr", label: "मराठी" },
  { code: "es", label: "Español" },
  { code: "fr", label: "Français" },
  { code: "de", label: "Deutsch" },
  { code: "pt", label: "Português" },
];

/** The languages a picker offers, each named in its own script. */
export const LANGS = IS_HATU ? ALL_LANGS.slice(0, 4) : ALL_LANGS;

export const DEFAULT_LANG = "en";
