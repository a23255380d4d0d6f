import { strToU8, zipSync } from "fflate";
import { MemoryRouter } from "react-router";
import { expect, it } from "vitest";
import { page, userEvent } from "vitest/browser";
import { draw } from "@/test/draw";
import { ImportPage } from "./ImportPage";

const SHEETS = {
  Shelf: ["Item|Qty", "Lux|20", "-Dove|5", "Rin|7"],
  Godown: ["Item|Qty", "-Lux|200", "-Dove|50", "Rin|70", "Vim|80"],
  Old: ["Item|Qty", "Lux|1", "Dove|2"],
};

/** A workbook of these sheets, in which the rows with a minus are hidden. */
function workbook() {
  const cell = (text: string) => `<c t="str"><v>${text}</v></c>`;
  const row = (line: string) =>
    `<row hidden="${line.startsWith("-")}">${line.replace("-", "").split("|").map(cell).join("")}</row>`;
  const parts = Object.entries(SHEETS).map(([name, lines], at) => ({
    path: `worksheets/sheet${at}.xml`,
    rows: lines.map(row).join(""),
    tab: `<sheet name="${name}" r:id="r${at}"/>`,
    relation: `<Relationship Id="r${at}" Target="worksheets/sheet${at}.xml"/>`,
  }));
  const files = [
    ["workbook.xml", parts.map(({ tab }) => tab).join("")],
    ["_rels/workbook.xml.rels", parts.map(({ relation }) => relation).join("")],
    ...parts.map(({ path, rows }) => [path, rows]),
  ];
  return zipSync(Object.fromEntries(files.map(([path, xml]) => [`xl/${path}`, strToU8(xml)])));
}

it("says how many hidden rows of the chosen sheet are left out, and imports the others", async () => {
  draw(
    <MemoryRouter>
      <ImportPage />
    </MemoryRouter>,
  );
  await userEvent.upload(page.getByLabelText("Choose file"), new File([workbook() as BlobPart], "stock.xlsx"));
  for (const [sheet, note, rows] of [
    ["Godown", "so left out: 2 rows.", "Import 2 rows"],
    ["Shelf", "so left out: 1 row.", "Import 2 rows"],
  ]) {
    await page.getByLabelText("Sheet").selectOptions(sheet);
    await expect.element(page.getByText(note)).toBeVisible();
    await expect.element(page.getByRole("button", { name: rows })).toBeVisible();
  }
  await page.getByLabelText("Sheet").selectOptions("Old");
  await expect.element(page.getByText("Hidden or struck out")).not.toBeInTheDocument();
});
