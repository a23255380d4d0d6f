/**
 * The one form of a path: "/settings/", "/settings.html", "/settings/index.html" and "/%73ettings" are all "/settings".
 * Whoever compares paths (who may open a page, which menu entry is marked) sees only this form.
 */
export function canonicalPath(path: string): string {
  let plain = path;
  try {
    plain = decodeURI(path);
  } catch {
    // Not an encoding at all: no page has such a path.
  }
  plain = `/${plain}`.replace(/\/{2,}/g, "/");
  plain = plain.replace(/\/index\.html$/, "/").replace(/\.html$/, "");
  return plain.replace(/\/+$/, "") || "/";
}
