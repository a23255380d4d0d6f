import type { Texts } from "../texts";
import { common } from "./common";
import { home } from "./home";
import { lock } from "./lock";

/** The Bengali texts. */
export const bn: Texts = {
  ...common,
  ...home,
  ...lock,
};
