import { createPinLookup } from "@/platform/pinCodes";
import { platform } from "../useBiz";

/** Tells the district and state of a PIN code. All address forms share what it has learnt. */
export const lookupPin = createPinLookup(platform.network);
