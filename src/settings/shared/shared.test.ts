import { expect, it } from "vitest";
import { createBiz } from "@/store/createBiz";
import { EMPTY_BUSINESS } from "@/store/records/business";
import { createTestPlatform } from "@/test/testPlatform";
import { createWebsiteClient } from "./websiteClient";
import { cmpVer } from "./versions";

it.each([
  ["1.0", "1.0.0", 0],
  ["1.0.10", "1.0.9", 1],
  ["V1.2", "1.2", 0],
  ["1.0.4-beta", "1.0.4", 1],
  ["1.0.4", "1.1", -1],
])("version %s compared with %s gives %i", (first, second, expected) => {
  expect(cmpVer(first, second)).toBe(expected);
});

it("tells the maker's website about the business only with an account's token", async () => {
  const platform = createTestPlatform();
  const sent: RequestInit[] = [];
  const network = {
    ...platform.network,
    request: async (_: string, options: RequestInit = {}) => {
      sent.push(options);
      return Response.json({ ok: true });
    },
  };
  const shop = { ...EMPTY_BUSINESS, name: "Sri Traders", phone: "9800000147" };
  const register = (token: string | null) => {
    const signIn = { ...platform.signIn, configured: true, idToken: async () => token };
    const device = { ...platform, network, signIn };
    return createWebsiteClient(device, createBiz(platform).getState, "https://maker.example").registerProfile(
      "biz_1",
      shop,
    );
  };
  expect(await register(null)).toBe(false);
  expect(sent).toHaveLength(0);
  expect(await register("token")).toBe(true);
  expect(sent[0].headers).toMatchObject({ Authorization: "Bearer token" });
  expect(JSON.parse(sent[0].body as string)).toEqual({
    bizId: "biz_1",
    name: "Sri Traders",
    email: "",
    phone: "+91 9800000147",
    website: "",
  });
});
