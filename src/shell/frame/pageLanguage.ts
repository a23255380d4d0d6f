/** The scripts that tell a language from English. */
const SCRIPTS: Readonly<Record<string, RegExp>> = {
  hi: /\p{Script=Devanagari}/gu,
  mr: /\p{Script=Devanagari}/gu,
  bn: /\p{Script=Bengali}/gu,
};

/** The language of most of a page's text, so that it is read out and offered for translation as what it is. */
export function pageLanguage(lang: string, text: string): string {
  const script = SCRIPTS[lang];
  // The other languages have texts for the menus, and few pages beyond.
  if (!script) return "en";
  const count = (letters: RegExp) => text.match(letters)?.length ?? 0;
  return count(script) < count(/\p{Script=Latin}/gu) ? "en" : lang;
}
