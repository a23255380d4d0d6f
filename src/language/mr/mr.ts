import type { Texts } from "../texts";
import { billing } from "./billing";
import { common } from "./common";
import { home } from "./home";
import { lock } from "./lock";
import { setup } from "./setup";
import { stock } from "./stock";

/** The Marathi texts. */
export const mr: Texts = {
  ...billing,
  ...common,
  ...home,
  ...lock,
  ...setup,
  ...stock,
};
