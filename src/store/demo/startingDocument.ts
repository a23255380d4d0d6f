import { IS_HATU } from "@/base/config";
import { type BusinessDocument, EMPTY_STATE } from "../records/document";

/** What a new business begins with: nothing, or on request the sample shop, which only the general edition has. */
export const startingDocument = async (withDemo = false): Promise<BusinessDocument> =>
  withDemo && !IS_HATU ? (await import("./demoShop")).demoShop() : EMPTY_STATE;
