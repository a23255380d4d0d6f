import { HIDDEN, safeName } from "./noPhones";

const SIMILAR = 6;

/** The one record that a name means, or the names of those it could mean. */
export interface Found<T> {
  hit?: T;
  similar: string[];
}

/** A name as it is compared: its words in small letters. The vowel signs of Indian scripts belong to their word. */
export function plainName(text: string | undefined): string {
  return (text ?? "")
    .toLowerCase()
    .replace(/[^\p{L}\p{M}\p{N}]+/gu, " ")
    .trim();
}

/** A bill's or a vehicle's number as it is compared. */
export const plainNumber = (text: string | undefined): string => plainName(text).replaceAll(" ", "");

/** Finds a record by a name as people say it: the same name, else a part of it, else the most words in common. */
export const findByName = <T extends { name: string }>(records: readonly T[], query: string): Found<T> =>
  nameFinder(records)(query);

/** `findByName` for many names at once. */
export function nameFinder<T extends { name: string }>(records: readonly T[]): (query: string) => Found<T> {
  const known = records.map((record) => ({ record, name: plainName(record.name) })).filter(({ name }) => name);
  const oneOf = (found: typeof known): Found<T> =>
    found.length === 1
      ? { hit: found[0].record, similar: [] }
      : { similar: found.slice(0, SIMILAR).map(({ record }) => record.name) };

  return (query) => {
    const wanted = plainName(query);
    if (!wanted) return { similar: [] };
    // The assistant knows "Sri 98765 43210" as "Sri (hidden)", which must not lead to another party named "Sri".
    if (query.includes(HIDDEN)) return oneOf(known.filter(({ record }) => plainName(safeName(record.name)) === wanted));
    const same = known.filter(({ name }) => name === wanted);
    if (same.length === 1) return oneOf(same);
    const containing = known.filter(({ name }) => name.includes(wanted) || wanted.includes(name));
    if (containing.length > 0) return oneOf(containing);

    const words = wanted.split(" ").filter((word) => word.length > 1);
    const scored = known
      .map((each) => ({ ...each, score: words.filter((word) => ` ${each.name}`.includes(` ${word}`)).length }))
      .filter(({ score }) => score > 0)
      .sort((a, b) => b.score - a.score);
    return oneOf(scored[0]?.score > scored[1]?.score ? [scored[0]] : scored);
  };
}
