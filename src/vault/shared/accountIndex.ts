import { IS_HATU } from "@/base/config";
import { maybe, object, type Shape, text } from "@/base/reply";
import { textOf } from "@/base/unknown";
import type { BusinessListEntry } from "@/store/session/sessionFields";
import { type Caller, entriesAt } from "./restRequest";

/** Each edition keeps an index of its own on the same account. */
export const EDITION = IS_HATU ? "?app=hatu" : "";
export const INDEX = `/api/vault/index${EDITION}`;

const listed: Shape<BusinessListEntry> = object({
  id: text,
  name: textOf,
  updatedAt: textOf,
  deletedAt: maybe(text),
  found: (value) => (value === true ? value : undefined),
});

/** The businesses of the account, the deleted ones too. */
export const restGetIndex = (platform: Caller) => entriesAt(platform, INDEX, listed);
