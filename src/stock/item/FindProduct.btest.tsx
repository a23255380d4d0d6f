/*
 * Checks which callback the product search calls on Enter, with the search result handed in
 * ready-made.
 */
import { expect, it, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { CatalogueHit } from "@/store/stock/catalogue";
import { draw } from "@/test/draw";
import { FindProduct } from "./FindProduct";

const SOAPS = ["Jhilmil Soap", "Titli Soap"].map(
  (name, at) => ({ name, barcode: `890000000000${at}` }) as CatalogueHit,
);

// Enter alone takes the first hit, and two arrows down the second. Without hits the trimmed text
// is reported as unknown; a code whose lookup is still open is passed on as a code.
it.each([
  { text: "soap", hits: SOAPS, keys: "{Enter}", heard: ["pick", SOAPS[0]] },
  { text: "soap", hits: SOAPS, keys: "{ArrowDown}{ArrowDown}{Enter}", heard: ["pick", SOAPS[1]] },
  { text: "Own soap ", hits: [], keys: "{Enter}", heard: ["unknown", "Own soap"] },
  { text: "8901234567890", hits: null, keys: "{Enter}", heard: ["code", "8901234567890"] },
])("answers $keys on $text", async ({ text, hits, keys, heard }) => {
  const hear = vi.fn();
  // Null hits stand for a search without an answer yet, which also sets isLooking.
  const found = hits && { typed: text.trim(), hits, note: "" };
  draw(
    <FindProduct
      isFirst
      find={{ text, found, isLooking: !found, type: vi.fn(), scan: vi.fn(), clear: vi.fn() }}
      onPick={(hit) => hear("pick", hit)}
      onCode={(code) => hear("code", code)}
      onUnknown={(name) => hear("unknown", name)}
      onScan={() => hear("scan")}
    />,
  );
  await page.getByRole("combobox").click();
  await userEvent.keyboard(keys);
  // Comparing the whole call list also rules out a second callback.
  expect(hear.mock.calls).toEqual([heard]);
});
