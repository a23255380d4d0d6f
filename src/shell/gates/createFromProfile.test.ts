import { expect, it, vi } from "vitest";
import { createBiz } from "@/store/createBiz";
import { EMPTY_BUSINESS } from "@/store/records/business";
import { createTestPlatform } from "@/test/testPlatform";
import { createFromProfile } from "./createFromProfile";

const services = { claimWebsite: async () => undefined };

it.each([
  ["Clinic", { loadSample: true, isAdded: true }, "Asha", 1],
  ["Clinic", { loadSample: true, isAdded: false }, "Asha", 0],
  ["Clinic", { loadSample: false, isAdded: true }, "Asha", 0],
  ["School", { loadSample: true, loadSchoolSample: true, isAdded: true }, "Asha (Demo)", 0],
])("creates a %s with %o as %s, and loads %i sample clinics", async (type, samples, name, clinics) => {
  const platform = createTestPlatform();
  const biz = createBiz(platform);
  await biz.getState().setupPin("482019");
  const createBusiness = vi.spyOn(biz.getState(), "createBusiness");
  const loadDemoClinic = vi.spyOn(biz.getState(), "loadDemoClinic").mockResolvedValue({ ok: true });

  await createFromProfile(platform, biz.getState, { ...EMPTY_BUSINESS, name: "Asha", type }, samples, services);
  expect(biz.getState().business).toMatchObject({ name, workshop: type.toLowerCase() });
  expect(createBusiness).toHaveBeenCalledWith(expect.anything(), samples.loadSample);
  expect(loadDemoClinic).toHaveBeenCalledTimes(clinics);
});

it("says why the sample school did not come, and keeps the business", async () => {
  const platform = createTestPlatform();
  const biz = createBiz(platform);
  await biz.getState().setupPin("482019");
  biz.setState({ loadDemoSchool: async () => ({ ok: false, error: "No connection" }) });
  const alert = vi.spyOn(platform.page, "alert");

  await createFromProfile(
    platform,
    biz.getState,
    { ...EMPTY_BUSINESS, name: "Gyan" },
    { loadSchoolSample: true },
    services,
  );
  expect(alert).toHaveBeenCalledExactlyOnceWith("Demo data failed: No connection");
  expect(biz.getState().business.name).toBe("Gyan (Demo)");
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
