import { readGrid } from "@/documents/sheets/readGrid";
import { createBiz } from "@/store/createBiz";
import type { BusinessDocument } from "@/store/records/document";
import { createTestPlatform } from "@/test/testPlatform";
import { detectHeader, sheetFor } from "./columns/detectHeader";
import type { ImportKind } from "./columns/fields";
import { buildImportBatch, type ImportMode, type ImportPlan } from "./plan/planImport";
import { type Answers, idOf } from "./questions";
import { listsOf, type Shop } from "./shop";

/** A real store for tests, into which a file is imported as the page does it. */
export function testShop(records: Partial<BusinessDocument>, { seesCosts = true } = {}) {
  const biz = createBiz(createTestPlatform());
  biz.setState(records);
  const shop = (): Shop => ({ ...listsOf(biz.getState()), books: biz.books, seesCosts });

  /**
   * Reads a file and answers what is asked, each time with the options that begin with one of the `picks`. What none of them
   * answers stays open.
   */
  function plan(
    kind: ImportKind,
    file: string | Uint8Array,
    picks: readonly string[] = [],
    mode: ImportMode = "update",
  ) {
    const read = readGrid(typeof file === "string" ? new TextEncoder().encode(file) : file, "list");
    const picked = read.sheets ? sheetFor(read.sheets, kind) : read;
    const sheet = { kind, ...picked, ...detectHeader(picked.grid, kind) };
    let answers: Answers = {};
    const isOpen = (question: ImportPlan["questions"][number]) => !answers[idOf(question)];
    for (;;) {
      const plan = buildImportBatch(sheet, answers, mode, shop(), "2026-12-26");
      const open = [...plan.questions, ...(plan.reading ? [plan.reading] : [])].filter(isOpen);
      const answered = open.flatMap((question) => {
        const values = question.options.filter(({ label }) => picks.some((pick) => label.startsWith(pick)));
        return values.length > 0 ? [[idOf(question), values.map(({ value }) => value)] as const] : [];
      });
      if (answered.length === 0) return { ...plan, open: open.filter((question) => question !== plan.reading) };
      answers = { ...answers, ...Object.fromEntries(answered.slice(0, 1)) };
    }
  }
  function bringIn(...[kind, file, picks, mode]: Parameters<typeof plan>) {
    const planned = plan(kind, file, picks, mode);
    biz.getState().importBatch(planned.batch);
    return planned;
  }
  const dues = () => shop().contacts.map((party) => [party.name, biz.books.due(party)]);
  return { biz, shop, plan, bringIn, dues };
}
