import type { Texts } from "../texts";
import { common } from "./common";
import { home } from "./home";
import { lock } from "./lock";

/** The Marathi texts. */
export const mr: Texts = {
  ...common,
  ...home,
  ...lock,
};
