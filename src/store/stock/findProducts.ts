import { platform } from "../useBiz";
import { createCatalogueLookup } from "./catalogue";

/** Finds products in the public catalogues: one by its barcode, several by a name. */
export const { lookupBarcode, searchProducts } = createCatalogueLookup(platform.network);
