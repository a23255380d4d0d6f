import { expect, it, vi } from "vitest";
import { createBiz } from "@/store/createBiz";
import { EMPTY_BUSINESS } from "@/store/records/business";
import { createTestPlatform } from "@/test/testPlatform";
import { createFromProfile } from "./createFromProfile";

const services = { claimWebsite: async () => undefined };

it.each([
  ["Retail", { loadSample: true }, "Asha", "shop"],
  ["Clinic", { loadSample: true }, "Asha", "clinic"],
  ["Clinic", { loadSample: false }, "Asha", "none"],
  ["School", { loadSample: true, loadSchoolSample: true }, "Asha (Demo)", "school"],
])("creates a %s with %o as %s, and brings the samples of a %s alone", async (type, samples, name, sample) => {
  const platform = createTestPlatform();
  const biz = createBiz(platform);
  await biz.getState().setupPin("482019");
  const createBusiness = vi.spyOn(biz.getState(), "createBusiness");
  const loadDemoClinic = vi.spyOn(biz.getState(), "loadDemoClinic").mockResolvedValue({ ok: true });
  const loadDemoSchool = vi.spyOn(biz.getState(), "loadDemoSchool").mockResolvedValue({ ok: true, stats: "" });

  await createFromProfile(platform, biz.getState, { ...EMPTY_BUSINESS, name: "Asha", type }, samples, services);
  expect(biz.getState().business).toMatchObject({ name, workshop: type.toLowerCase() });
  expect(createBusiness).toHaveBeenCalledWith(expect.anything(), sample === "shop");
  expect(loadDemoClinic).toHaveBeenCalledTimes(sample === "clinic" ? 1 : 0);
  expect(loadDemoSchool).toHaveBeenCalledTimes(sample === "school" ? 1 : 0);
});

it.each([
  ["School", { loadSchoolSample: true }, "Gyan (Demo)"],
  ["Clinic", { loadSample: true }, "Gyan"],
])("says why the samples of a %s did not come, and keeps the business", async (type, samples, name) => {
  const platform = createTestPlatform();
  const biz = createBiz(platform);
  await biz.getState().setupPin("482019");
  const fail = async () => ({ ok: false, error: "No connection" }) as const;
  biz.setState({ loadDemoSchool: fail, loadDemoClinic: fail });
  const alert = vi.spyOn(platform.page, "alert");

  await createFromProfile(platform, biz.getState, { ...EMPTY_BUSINESS, name: "Gyan", type }, samples, services);
  expect(alert).toHaveBeenCalledExactlyOnceWith("Demo data failed: No connection");
  expect(biz.getState().business.name).toBe(name);
});

it("fails when the vault was locked meanwhile, so that nothing typed is lost", async () => {
  const platform = createTestPlatform();
  const biz = createBiz(platform);
  await biz.getState().setupPin("482019");
  biz.getState().lock();
  await expect(createFromProfile(platform, biz.getState, { ...EMPTY_BUSINESS, name: "Asha" })).rejects.toThrow(
    "locked",
  );
});
