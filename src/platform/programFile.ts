/** Where a file that comes with the program ("/avatars/…") is, also when the program lies in a folder of its server. */
export const programFile = (path: string): string => (document.documentElement.dataset.root ?? "/") + path.slice(1);
