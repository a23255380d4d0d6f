import { MB } from "../services.ts";

/**
 * A query for a list that may be long: it ends once the texts in the column `long` have passed 4 MB, and the rest comes
 * with the next request. `listed` counts the rows of the whole list.
 */
export const pageOf = (columns: string, rows: string, long: string, order: string) =>
  `select ${columns} from (
     select *, count(*) over () as listed, sum(octet_length(${long})) over (order by ${order}) - octet_length(${long}) as before
     from (${rows}) as list) as counted
   where before <= ${4 * MB} order by ${order}`;
