import { inSlices } from "@/platform/inSlices";
import { whenIdle } from "@/platform/whenIdle";
import type { Books } from "./createBooks";

/** Records between two looks at the clock. */
const AT_ONCE = 50;

/** Takes all records into the books while nobody waits; else the first name typed into a form would. */
export async function prepareBooks(books: Books): Promise<void> {
  await whenIdle();
  await inSlices(preparing(books), whenIdle);
}

function* preparing(books: Books) {
  while (!books.prepare(AT_ONCE)) yield;
}
