import { beforeEach, describe, expect, it, vi } from "vitest";
import { todayISO } from "@/base/dates";
import { type BizStore, createBiz } from "@/store/createBiz";
import { anInvoice, anItem, aParty, aProduct } from "@/test/builders";
import { createTestPlatform } from "@/test/testPlatform";
import { shareAck, shareErrorText } from "./shareRequests";
import { addEntry, loadInbox } from "./inbox";
import type { LinkInboxEntry } from "./inboxEntry";
import { createPublisher, type Publisher } from "./publisher";

let biz: BizStore;
/** Each request as "PUT Sri", "DELETE", "GET" or "POST e1". */
let requests: string[];
/** What the server does before it answers: a status, or the entries of the inbox. */
let answer: (request: string) => unknown;

const state = () => biz.getState();
const rest = () => new Promise((resolve) => setTimeout(resolve, 5));

beforeEach(() => {
  const user = { uid: "u1", name: "Asha", email: "asha@example.com" };
  const platform = createTestPlatform({ account: user });
  [requests, answer] = [[], () => 200];
  platform.test.server = async (request) => {
    if (!request.url.includes("/api/share")) return Response.json({ ok: true });
    const { snapshot, ids } = JSON.parse((await request.text()) || "{}");
    const name = `${request.method} ${snapshot?.label ?? ids ?? ""}`.trim();
    requests.push(name);
    const given = await answer(name);
    return Response.json({ ok: true, entries: given }, { status: typeof given === "number" ? given : 200 });
  };
  biz = createBiz(platform);
  biz.setState({
    user,
    locked: false,
    activeBizId: "b1",
    session: { kind: "owner" },
    whenStored: async () => true,
    business: { ...state().business, gstStatus: "registered" },
    contacts: [
      aParty({ id: "sri", name: "Sri", phone: "9500000001", priceTier: "wholesale", openingBalance: 1000 }),
      aParty({ id: "om", name: "Om", phone: "9500000002" }),
    ],
    products: [
      aProduct({
        id: "dal",
        name: "Dal",
        unit: "kg",
        price: 120,
        prices: { wholesale: 110 },
        slabs: [{ minQty: 10, price: 105 }],
      }),
      aProduct({ id: "soap", name: "Soap", unit: "", price: 30, gstRate: 28 }),
    ],
    invoices: [anInvoice({ items: [anItem({ productId: "dal", gstRate: 5 })] })],
  });
});

describe("publishing", () => {
  let links: Publisher;
  const labels = () => state().orderLinks.map(({ label }) => label);
  beforeEach(async () => {
    links = createPublisher(biz);
    await links.createLink("retailer", "om");
    await links.createLink("retailer", "sri");
    requests.length = 0;
  });

  it("sends only the links that have changed unless it is forced, and nothing unasked while the cloud is off", async () => {
    state().receivePartyPayment("sri", { date: todayISO(), amount: 100, mode: "cash" });
    biz.setState({ cloudOff: true });
    expect(await links.republishLinks(false)).toBeNull();
    biz.setState({ cloudOff: false });
    for (const [isForced, count] of [
      [false, 1],
      [false, 0],
      [true, 2],
    ] as const)
      expect(await links.republishLinks(isForced)).toBe(count);
    expect(requests).toEqual(["PUT Sri", "PUT Sri", "PUT Om"]);
  });

  it("publishes the owner's new UPI ID also after staff have updated the links", async () => {
    const ravi = { kind: "staff" as const, staffId: "ravi", name: "Ravi", perms: ["sales"] };
    biz.setState({ business: { ...state().business, upiId: "new@upi" } });
    for (const [session, count] of [
      [ravi, 2],
      [ravi, 0],
      [{ kind: "owner" as const }, 2],
      [{ kind: "owner" as const }, 0],
      [ravi, 0],
    ] as const) {
      biz.setState({ session });
      expect(await links.republishLinks(false)).toBe(count);
    }
  });

  it("stores no link that the server refused, and no second one for a party", async () => {
    answer = () => 401;
    expect(await links.createLink("salesman", "ravi").catch(shareErrorText)).toMatch(/^Your sign-in has expired/);
    expect(await links.createLink("retailer", "sri")).toBeNull();
    expect(labels()).toEqual(["Sri", "Om"]);
  });

  it("keeps a link that could not be withdrawn, and forgets one that the server no longer knows", async () => {
    const [link] = state().orderLinks;
    answer = () => 500;
    expect(await links.turnOff(link).catch(shareErrorText)).toMatch(/^Could not reach the server/);
    expect(labels()).toEqual(["Sri", "Om"]);
    answer = () => 404;
    await links.turnOff(link);
    expect(labels()).toEqual(["Om"]);
  });

  it.each([200, 409])("brings no link back that is turned off during a run (%i)", async (status) => {
    answer = async (request) => {
      if (request === "DELETE") return 200;
      for (const link of state().orderLinks) await links.turnOff(link);
      return status;
    };
    expect(await links.republishLinks(true)).toBe(0);
    expect([requests, labels()]).toEqual([["PUT Sri", "DELETE", "DELETE"], []]);
  });

  it.each([{ activeBizId: "b2" }, { session: { kind: "owner" as const } }])(
    "stops when %o comes meanwhile",
    async (change) => {
      const before = state().orderLinks;
      answer = () => biz.setState(change);
      const steps = [
        links.republishLinks(true),
        links.createLink("salesman", "ravi"),
        links.turnOff(before[0]),
        loadInbox(biz),
      ];
      expect(await Promise.all(steps)).toEqual([null, null, null, null]);
      expect(requests).not.toContain("PUT Om");
      expect(state().orderLinks).toBe(before);
    },
  );
});

describe("the inbox", () => {
  const via = { kind: "salesman", label: "Ravi", partyName: "Sri & Co" };
  const sent = { id: "e1", partyId: "sri", via, note: "By noon", at: 0 };
  const order = {
    ...sent,
    type: "order",
    items: [
      { id: "dal", qty: 12 },
      { id: "gone", qty: 1 },
      { id: "soap", qty: 2 },
    ],
  };
  const collection = { ...sent, type: "collection", amount: 1500, mode: "upi", ref: " R1 " };

  it("asks the server for nothing when no entry is done", async () => {
    await shareAck(biz.platform, []);
    expect(requests).toEqual([]);
  });

  it("books an order once at today's rates, and tells the server only when it is on the disk", async () => {
    let diskAnswers!: (isStored: boolean) => void;
    const onDisk = new Promise<boolean>((resolve) => (diskAnswers = resolve));
    biz.setState({ whenStored: () => onDisk });
    expect(addEntry(biz, order)).toEqual({ added: "Order SO-0001 added for Sri · 1 deleted item left out" });
    expect(addEntry(biz, order)).toBeNull();
    expect(state().salesOrders).toMatchObject([
      { custPhone: "9500000001", note: "Sent via salesman link (Ravi) · By noon" },
    ]);
    expect(state().salesOrders[0].items).toEqual([
      { name: "Dal", hsn: "", qty: 12, rate: 105, gstRate: 5, unit: "kg", productId: "dal" },
      { name: "Soap", hsn: "", qty: 2, rate: 30, gstRate: 28, productId: "soap" },
    ]);

    answer = () => [order, { ...order, id: "e2" }];
    expect(await loadInbox(biz)).toMatchObject([{ id: "e2" }]);
    await rest();
    expect(requests).toEqual(["GET"]);
    diskAnswers(true);
    await vi.waitFor(() => expect(requests).toEqual(["GET", "POST e1", "POST e1"]));
  });

  it("books nothing again that is in the books, also when the list of what was dealt with no longer tells", () => {
    for (const entry of [order, { ...collection, id: "e2" }]) {
      addEntry(biz, entry);
      const { salesOrders, contacts } = state();
      biz.setState({ linkInboxDone: [] });
      expect(addEntry(biz, entry)).toBeNull();
      expect([state().salesOrders, state().contacts]).toEqual([salesOrders, contacts]);
      expect(state().linkInboxDone).toEqual([entry.id]);
    }
  });

  it("books an order at the GST of its item, also when that was last billed at another", () => {
    state().updateProduct("dal", { gstRate: 12 });
    addEntry(biz, order);
    expect(state().salesOrders).toMatchObject([{ items: [{ gstRate: 12 }, { gstRate: 28 }] }]);
  });

  it("books the order of a deleted party, and without GST for a dealer who shows none", () => {
    biz.setState({ contacts: [], business: { ...state().business, gstStatus: "composition" } });
    addEntry(biz, order);
    expect(state().salesOrders).toMatchObject([
      { customer: "Sri & Co", custPhone: "", items: [{ gstRate: 0 }, { gstRate: 0 }] },
    ]);
  });

  it("books what comes through the link of a merged party for the one that has its khata now", async () => {
    await createPublisher(biz).createLink("retailer", "om");
    const [{ id: lid }] = state().orderLinks;
    state().mergeContacts("sri", "om");
    addEntry(biz, { ...order, partyId: "om", via: { kind: "retailer", lid, partyName: "Om" } });
    expect(state().orderLinks).toMatchObject([{ id: lid, partyId: "sri" }]);
    expect(state().salesOrders).toMatchObject([{ customer: "Sri", custPhone: "9500000001" }]);
  });

  it("books 3 kg as 3,000 g when the item has changed its unit since the phone showed it", () => {
    const [dal, soap] = state().products;
    biz.setState({
      products: [{ ...dal, unit: "g", price: 0.12, recounts: [{ unit: "kg", by: 1000, stock: 0 }] }, soap],
    });
    const items = [{ id: "dal", qty: 3 }];
    addEntry(biz, { ...order, items });
    addEntry(biz, { ...order, id: "e2", items: [{ ...items[0], qty: 500, formerUnits: 1 }] });
    expect(state().salesOrders.map((booked) => booked.items)).toMatchObject([
      [{ qty: 500, unit: "g", formerUnits: 1 }],
      [{ qty: 3000, unit: "g", formerUnits: 1 }],
    ]);
  });

  it("records a collection up to the due", () => {
    expect(addEntry(biz, { ...collection, id: "e0", amount: 200, mode: "cheque", ref: "" })).toEqual({
      added: "₹200 added to Sri's khata",
    });
    expect(addEntry(biz, collection)).toEqual({
      added: "₹800 added to Sri's khata · ₹700 is more than the due and was not recorded",
    });
    expect(state().contacts[0].openingPayments).toMatchObject([
      { amount: 200, cheque: { no: "?", status: "pending" }, note: "Collected by Ravi · By noon" },
      { amount: 800, mode: "upi", note: "Collected by Ravi · Ref R1 · By noon" },
    ]);
  });

  it.each<[Partial<LinkInboxEntry>, RegExp]>([
    [
      {
        type: "order",
        items: [
          { id: "dal", qty: -1 },
          { id: "soap", qty: "2" as never },
        ],
      },
      /^None of these items/,
    ],
    [{ partyId: "gone" }, /^This party is no longer/],
    [{ amount: -5 }, /^This party is no longer/],
    [{ amount: Infinity }, /^This party is no longer/],
    [{ partyId: "om" }, /^₹1,500 is more than the due and was not recorded$/],
  ])("leaves %o in the inbox", (change, said) => {
    expect(addEntry(biz, { ...collection, ...change })).toEqual({ error: expect.stringMatching(said) });
    expect([state().linkInboxDone, state().salesOrders]).toEqual([[], []]);
  });
});
