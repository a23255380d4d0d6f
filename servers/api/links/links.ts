import type { Sql } from "../database/database.ts";
import { list, record } from "../http/input.ts";
import { badInput } from "../http/refusal.ts";
import type { Sealing } from "../sealing.ts";

/** What the server itself reads of a published catalogue. The page shows the rest too. */
export interface Catalogue {
  kind: "retailer" | "salesman";
  lid: string;
  label: string;
  biz: { name: string; upi?: unknown };
  parties: { id: string; name: string }[];
  items: { id: string; name: string }[];
}

export const TOKEN = /^[A-Za-z0-9]{32}$/;

/** A token opens its link, so the tables hold only its digest. */
export const linkIdOf = (sealing: Sealing, token: string) => sealing.digest("link", token);
export const linkPlace = (id: string) => `link ${id}`;
export const entryPlace = (id: string) => `link entry ${id}`;

/** The catalogue of a request, as it came. */
export function readCatalogue(value: unknown): Catalogue {
  const withTexts = (each: unknown, name: string, ...keys: string[]) => {
    const fields = record(each, name);
    for (const key of keys) if (typeof fields[key] !== "string") throw badInput(`${name} lacks its ${key}.`);
    return fields;
  };
  const fields = withTexts(value, "snapshot", "lid", "label");
  if (fields.kind !== "retailer" && fields.kind !== "salesman") throw badInput("kind must be retailer or salesman.");
  withTexts(fields.biz, "biz", "name");
  for (const party of list(fields.parties, "parties", 200_000)) withTexts(party, "A party", "id", "name");
  for (const item of list(fields.items, "items", 200_000)) withTexts(item, "An item", "id", "name");
  return value as Catalogue;
}

/** The link that is served under a token, if any. In a transaction, other changes of it wait. */
export async function findLink(sql: Sql, sealing: Sealing, token: string) {
  const id = linkIdOf(sealing, token);
  const [row] = await sql.query<{ biz_id: string; sealed: string }>(
    "select biz_id, sealed from links where id = $1 and sealed is not null for update",
    [id],
  );
  return row && { id, bizId: row.biz_id, catalogue: sealing.open<Catalogue>(linkPlace(id), row.sealed) };
}
