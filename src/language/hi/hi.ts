import { FIRST_TEXTS } from "../firstTexts";
import type { Texts } from "../texts";
import { assistant } from "./assistant";
import { billing } from "./billing";
import { common } from "./common";
import { home } from "./home";
import { lock } from "./lock";
import { money } from "./money";
import { school } from "./school";
import { services } from "./services";
import { settings } from "./settings";
import { setup } from "./setup";
import { staff } from "./staff";
import { stock } from "./stock";

/** The Hindi texts. */
export const hi: Texts = {
  ...FIRST_TEXTS.hi,
  ...assistant,
  ...billing,
  ...common,
  ...home,
  ...lock,
  ...money,
  ...school,
  ...services,
  ...settings,
  ...setup,
  ...staff,
  ...stock,
};
