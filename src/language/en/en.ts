import { FIRST_TEXTS } from "../firstTexts";
import { common } from "./common";
import * as assistant from "./assistant";
import * as billing from "./billing";
import * as home from "./home";
import * as lock from "./lock";
import * as money from "./money";
import * as school from "./school";
import * as services from "./services";
import * as settings from "./settings";
import * as setup from "./setup";
import * as staff from "./staff";
import * as stock from "./stock";

/**
 * The English texts: the reference for every other language. A key starts with the prefix of its area, and the areas
 * stand in the order of their prefixes.
 */
export const en = {
  ...FIRST_TEXTS.en,
  ...common,
  ...home.words,
  ...settings.ac,
  ...assistant.ai,
  ...money.an,
  ...services.ap,
  ...money.as,
  ...staff.att,
  ...setup.au,
  ...settings.aud,
  ...billing.bc,
  ...lock.bio,
  ...stock.bk,
  ...home.bs,
  ...money.ca,
  ...home.ch,
  ...school.cl,
  ...home.db,
  ...billing.dc,
  ...services.dl,
  ...home.ds,
  ...stock.dt,
  ...billing.dz,
  ...stock.ed,
  ...money.ex,
  ...stock.exp,
  ...assistant.hlp,
  ...stock.imp,
  ...billing.inv,
  ...stock.iv,
  ...home.kp,
  ...staff.la,
  ...settings.lg,
  ...staff.lv,
  ...home.mo,
  ...stock.mv,
  ...home.nav,
  ...home.nw,
  ...setup.ob,
  ...setup.on,
  ...billing.or,
  ...services.pj,
  ...billing.pos,
  ...settings.pr,
  ...billing.rcp,
  ...lock.recover,
  ...money.rep,
  ...staff.sal,
  ...school.sc,
  ...school.sch,
  ...home.sh,
  ...lock.sq,
  ...school.sr,
  ...settings.st,
  ...billing.trl,
  ...school.tt,
  ...settings.und,
  ...settings.upd,
};
