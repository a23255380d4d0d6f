import { byText } from "./lists";
import { perPage } from "./perPage";

interface Dated {
  date: string;
}

const datedPages = perPage((page: readonly Dated[]) => ({ page, dates: [...new Set(page.map(({ date }) => date))] }));

/** All dates of some records, each once, the latest last. */
export const datesOf = (records: readonly Dated[]): string[] =>
  [...new Set(datedPages(records).flatMap(({ dates }) => dates))].sort(byText);

/** The records of some dates, in their order. Of a long list, only the pages are opened that have one of these dates. */
export const onDates = <T extends Dated>(records: readonly T[], within: (date: string) => boolean): T[] =>
  datedPages(records)
    .filter(({ dates }) => dates.some(within))
    .flatMap(({ page }) => page.filter(({ date }) => within(date)) as T[]);
