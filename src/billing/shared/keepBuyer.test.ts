import { expect, it } from "vitest";
import { createBiz } from "@/store/createBiz";
import { aParty } from "@/test/builders";
import { createTestPlatform } from "@/test/testPlatform";
import { partyNoted } from "./keepBuyer";
import { NEW_CUSTOMER, NOBODY } from "./whoBuys";

it("makes two parties of two customers with the number of a third one, also on two devices", () => {
  const ramesh = aParty({ name: "Ramesh Patil" });
  const ids = ["Sunita Patil", "Amit Patil"].map((billTo) => {
    const shop = createBiz(createTestPlatform());
    shop.setState({ contacts: [ramesh] });
    const { custId } = partyNoted(shop.getState, { ...NOBODY, billTo, phone: ramesh.phone!, custId: NEW_CUSTOMER });
    expect(shop.getState().contacts).toMatchObject([{ id: custId, name: billTo, phone: "" }, ramesh]);
    return custId;
  });
  expect(new Set(ids).size).toBe(2);
});
