import { expect, it, vi } from "vitest";
import { DEFAULT_CLINIC_CONFIG } from "../clinic/config";
import { createBiz } from "../createBiz";
import { createTestPlatform, type TestServer } from "@/test/testPlatform";
import { createTestWebsite } from "@/test/testWebsite";
import { EMPTY_BUSINESS } from "../records/business";
import { isJewelleryBiz, layoutFor, workshopForType } from "./businessType";
import { loadTemplate } from "./loadTemplate";
import { checkRecipes } from "./recipes";
import { bundledTemplate, TEMPLATES, WORKSHOP_IDS } from "./templates";

vi.mock("@/base/config", async (original) => ({ ...(await original()), WEBSITE_BASE: "https://maker.test" }));

it.each([
  ["Kirana & Retail", "retail", "default"],
  ["Food & Cafe", "restaurant", "default"],
  ["Skin Clinic", "clinic", "clinic"],
  ["OPD", "clinic", "clinic"],
  ["Nail Art Studio", "salon", "salon"],
  ["Wellness Center", "salon", "salon"],
  ["Gold & Silver", "jewellery", "jewellery"],
  ["Online Brand", "retail", "default"],
  ["Bullion", "retail", "default"],
])("gives the type %s the template %s and the layout %s", (type, workshop, layout) => {
  expect([workshopForType(type), layoutFor({ type })]).toEqual([workshop, layout]);
});

it("tells a jewellery business by its name or its rates", () => {
  expect(layoutFor({ type: "Hair Salon", workshop: "Restaurant" })).toBe("salon");
  expect([isJewelleryBiz(null), isJewelleryBiz(EMPTY_BUSINESS)]).toEqual([false, false]);
  expect(isJewelleryBiz({ type: "Bullion" })).toBe(true);
  expect(TEMPLATES.map((template) => template.id)).toEqual(WORKSHOP_IDS);
});

it("uses a newer template from the website for a week", async () => {
  const asked: string[] = [];
  const template = { ...bundledTemplate("clinic"), name: "Clinic 2" };
  const server: TestServer = ({ url }) => {
    asked.push(url);
    return Response.json(template);
  };
  const platform = createTestPlatform({ server });
  expect(await loadTemplate(platform, "clinic", { cloudOff: true })).toBe(bundledTemplate("clinic"));
  expect((await loadTemplate(platform, "clinic", { cloudOff: false })).name).toBe("Clinic 2");
  expect((await loadTemplate(platform, "clinic", { cloudOff: false })).name).toBe("Clinic 2");
  expect((await loadTemplate(platform, "../a?b", { cloudOff: false })).id).toBe("retail");
  expect(asked).toEqual(["https://maker.test/templates/clinic.json", "https://maker.test/templates/..%2Fa%3Fb.json"]);

  const stale = JSON.stringify({ at: Date.now() - 8 * 86_400_000, tpl: template });
  platform.storage.set("ravelkit.workshop.tpl_clinic", stale);
  platform.test.setOnline(false);
  expect(await loadTemplate(platform, "clinic", { cloudOff: false })).toBe(bundledTemplate("clinic"));
});

it("takes a field of the wrong kind in a downloaded template as missing", async () => {
  const odd = {
    id: "agency",
    name: { en: "A" },
    modules: ["team", {}],
    softwares: "Resolve",
    editorTypes: [{}],
    skillLevels: ["New"],
  };
  const platform = createTestPlatform({ server: () => Response.json(odd) });
  const sound = {
    name: "Video Editing Agency",
    tagline: "Team skills, project assignment, client notifications.",
    modules: ["team"],
    softwares: undefined,
    editorTypes: undefined,
    skillLevels: ["New"],
  };
  expect(await loadTemplate(platform, "agency", { cloudOff: false })).toMatchObject(sound);
  platform.storage.set("ravelkit.workshop.tpl_agency", JSON.stringify({ at: Date.now(), tpl: odd }));
  expect(await loadTemplate(platform, "agency", { cloudOff: true })).toMatchObject(sound);
});

it("gets a trade that is not built in from the website, and the general store for one that it lacks", async () => {
  const platform = createTestPlatform({ server: createTestWebsite().fetch });
  const load = (id: string) => loadTemplate(platform, id, { cloudOff: false });
  expect(await load("bakery")).toMatchObject({ name: "Bakery", modules: ["sales", "orders", "stock", "expenses"] });
  expect(await load("garage")).toBe(bundledTemplate("retail"));
});

it("finds what is missing in the kitchen", () => {
  const recipes = {
    p1: [
      { ingredientId: "rice", qty: 0.2 },
      { ingredientId: "gone", qty: 1 },
    ],
  };
  const rice = { id: "rice", name: "Rice", unit: "kg", stock: 0.5 };
  const order = (qty: number) =>
    checkRecipes(
      [
        { productId: "p1", name: "Old name", qty },
        { name: "Water", qty: 9 },
      ],
      [{ id: "p1", name: "Biryani" }],
      recipes,
      [rice],
    );
  expect(order(2)).toEqual([]);
  expect(order(3)).toMatchObject([{ itemName: "Biryani", ingredientName: "Rice", have: 0.5, unit: "kg" }]);
});

it("renames a clinic's facility along, unless it has a name of its own", () => {
  const biz = createBiz(createTestPlatform());
  const state = biz.getState;
  const clinic = { ...DEFAULT_CLINIC_CONFIG, facilityName: "Old Clinic" };
  biz.setState({ business: { ...state().business, name: "Old Clinic", clinic }, clinicConfig: clinic });
  state().setBusiness({ name: "New Clinic" });
  expect([state().clinicConfig, state().business.clinic]).toMatchObject(Array(2).fill({ facilityName: "New Clinic" }));

  biz.setState({ clinicConfig: { ...clinic, facilityName: "Annex" } });
  state().setBusiness({ name: "Third Clinic" });
  expect(state().clinicConfig).toMatchObject({ facilityName: "Annex" });
});

it("renames the business in the device's list too", () => {
  const biz = createBiz(createTestPlatform());
  const other = { id: "biz_2", name: "Godown", updatedAt: "" };
  biz.setState({ activeBizId: "biz_1", businesses: [{ id: "biz_1", name: "Old", updatedAt: "" }, other] });
  biz.getState().setBusiness({ name: "Sri Traders", smtpPass: "secret" });
  expect(biz.getState().businesses.map((entry) => entry.name)).toEqual(["Sri Traders", "Godown"]);
  const [entry] = biz.getState().auditLogs;
  expect(entry).toMatchObject({
    entityId: "biz_1",
    summary: 'Updated business profile for "Sri Traders"',
    diff: { name: { old: "", new: "Sri Traders" }, smtpPass: "[REDACTED]" },
  });
});
