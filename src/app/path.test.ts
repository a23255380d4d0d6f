import { expect, it } from "vitest";
import { canonicalPath } from "./path";

it.each([
  ["/", "/"],
  ["/index.html", "/"],
  ["/settings", "/settings"],
  ["/settings/", "/settings"],
  ["/settings.html", "/settings"],
  ["/settings/index.html", "/settings"],
  ["//settings//security/", "/settings/security"],
  ["/%73ettings", "/settings"],
  ["/100%", "/100%"],
])("reads %s as %s", (path, canonical) => {
  expect(canonicalPath(path)).toBe(canonical);
});
