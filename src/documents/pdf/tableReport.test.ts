import { expect, it, vi } from "vitest";
import type { Lettering } from "@/platform/lettering";
import { buildTableReport, type ReportSection, type TableReport } from "./tableReport";

/** Every character is one font size wide. */
const draw = vi.fn<Lettering["draw"]>(() => ({
  ink: new Uint8Array(8),
  width: 4,
  height: 2,
  em: 1,
  origin: { x: 0, y: 1 },
}));
const lettering: Lettering = { widthOf: (text) => text.length, draw };

/** The file, and the texts of each page as "text @ x y" in millimetres. */
async function read(report: Partial<TableReport>) {
  vi.setSystemTime(new Date(2026, 0, 5, 14, 30));
  const file = buildTableReport({ filename: "a.pdf", title: "Leave", sections: [], ...report }, lettering);
  vi.useRealTimers();
  const pdf = Buffer.from(await file.arrayBuffer()).toString("latin1");
  const mm = (points: number) => Math.round((points * 254) / 72) / 10;
  const pages = [...pdf.matchAll(/stream\n(BT.*?)endstream/gs)].map(([, content]) =>
    [...content.matchAll(/(\S+) (\S+) Td <(\w*)>/g)].map(
      ([, x, y, hex]) => `${Buffer.from(hex, "hex").toString("latin1")} @ ${mm(+x)} ${mm(841.89 - +y)}`,
    ),
  );
  return { pdf, pages };
}

const numbers = (count: number): ReportSection => ({
  title: "Days",
  head: ["No"],
  rows: Array.from({ length: count }, (_, at) => [at + 1]),
});

it("puts heading, figures and columns in their places, and cuts what is too wide", async () => {
  const { pages } = await read({
    subtitle: "January",
    businessName: "Café (Pune)",
    meta: ["a", "b", "c", "d"].map((label, at) => ({ label, value: String(at) })),
    sections: [
      {
        title: "Requests",
        note: "1 records",
        head: ["Name", "W", "Days"],
        rows: [["Lakshminarayanan", "W", 12]],
        widths: [0.1, 0.03, 0.87],
        numeric: [2],
      },
    ],
  });
  expect(pages[0].join("\n")).toBe(`Leave @ 14 19
January @ 14 27
Café (Pune)  ·  Generated 5 Jan 2026, 2:30 pm @ 14 34
A @ 14 39\n0 @ 14 43.5\nB @ 74.7 39\n1 @ 74.7 43.5\nC @ 135.3 39\n2 @ 135.3 43.5\nD @ 14 50\n3 @ 14 54.5
Requests @ 14 69
1 records @ 14 76
Name @ 16 84.3\nW... @ 34.2 84.3\nDays @ 186.8 84.3
Lakshm... @ 16 91.5\nW... @ 34.2 91.5\n12 @ 190.5 91.5
Hatu Vesk @ 14 289
Page 1 of 1 @ 182.5 289`);
});

it("goes on without a second header band, starts no section at the very bottom, and numbers every page", async () => {
  const { pages } = await read({ sections: [numbers(55), numbers(1)] });
  expect(pages.map((texts) => [texts[0], texts.at(-3), texts.at(-1)])).toEqual([
    ["Leave @ 14 19", "27 @ 16 273", "Page 1 of 3 @ 182.5 289"],
    ["28 @ 16 19", "55 @ 16 248.5", "Page 2 of 3 @ 182.5 289"],
    ["Days @ 14 18", "1 @ 16 34", "Page 3 of 3 @ 182.5 289"],
  ]);
});

it("places another script as one picture for each text, cut between whole letters", async () => {
  const { pdf } = await read({ sections: [{ head: ["Name"], rows: [["সুমিতারা"], ["সুমিতারা"]], widths: [0.135] }] });
  expect(draw.mock.calls).toEqual([["সু...", false]]);
  expect(pdf.match(/^q .*/gm)).toEqual([
    "q 36.00 0 0 18.00 45.35 708.17 cm /T0 Do Q",
    "q 36.00 0 0 18.00 45.35 684.07 cm /T0 Do Q",
  ]);
});
