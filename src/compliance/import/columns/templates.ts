import type { ImportKind } from "./fields";

const rowsIn = (...rows: string[]) => rows.map((row) => row.split("|"));

/** An empty list to fill in: the headings, and one made-up row that shows how. */
export const IMPORT_TEMPLATES: Record<ImportKind, string[][]> = {
  items: rowsIn(
    "Item name|Item code|Barcode|Category|Unit|HSN|GST %|Purchase price|Sale price|MRP|Opening stock|Min stock",
    "Glucose Biscuits 100 g|GB100|8900000000012|Biscuits|pcs|1905|18|8.5|10|10|120|20",
  ),
  parties: rowsIn(
    "Party name|Mobile|GSTIN|Address|Balance|Credit limit|Credit days",
    "Sri Kirana Store|9800000147||12 Main Market|12500|50000|15",
  ),
  suppliers: rowsIn(
    "Supplier name|Mobile|GSTIN|Address|Balance",
    "Kesar Distributors|9800000258|27AABPR0000B1ZN|4 Grain Market|40000",
  ),
  bills: rowsIn(
    "Party name|Mobile|Bill no|Bill date|Pending amount",
    "Sri Kirana Store|9800000147|INV-1042|15-04-2026|8400",
  ),
};
