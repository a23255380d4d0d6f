import { describe, expect, it } from "vitest";
import type { ImportKind } from "../columns/fields";
import { aProduct } from "@/test/builders";
import { testShop } from "../testShop";
import type { Repeats } from "./repeats";

const BATCHES = "Item,Batch,Cost,Rate,Qty\nDolo 650,A1,20,30,24\nPan 40,P1,110,150,33\nDolo 650,A2,22,,10";
const UNITS = "Item,Unit,Rate,Qty\nMaggi,pcs,14,30\nMaggi,box,480,2\nMaggi,pcs,,12";
const PARTIES = "Name,Mobile,Balance\nRam,9800000001,5000\nOm,,300\nRAM.,9800000001,3000.50";
const PACKS = "Item,MRP,Rate,Qty\nParle-G,5,4.4,100\nParle-G,10,8.9,60\nMonaco,10,8.8,20";
const WITH_ADVANCE = "Name,Balance\nRam,5000 Dr\nRam,1200 Cr\nOm,100 Dr\nOm,400 Cr";

describe("what stands in several rows", () => {
  it.each<[string, ImportKind, string, Repeats | undefined, string[], string]>([
    ["batches", "items", BATCHES, "add", ["Dolo 650"], "Dolo 650: 34, Pan 40: 33"],
    ["batches of which the last counts", "items", BATCHES, "one", ["Dolo 650"], "Dolo 650: 10, Pan 40: 33"],
    [
      "batches that make the file's total",
      "items",
      `${BATCHES}\nTotal,,,,67`,
      undefined,
      [],
      "Dolo 650: 34, Pan 40: 33",
    ],
    [
      "batches after the file's total",
      "items",
      `${BATCHES}\nTotal,,,,67\nPan 40,P2,,,5`,
      "add",
      ["Dolo 650", "Pan 40"],
      "Dolo 650: 34, Pan 40: 38",
    ],
    ["boxes and pieces, which have no sum", "items", UNITS, "add", ["Maggi"], "Maggi: 42"],
    ["rings with a code each", "items", "Item,Code,Rate\nRing,LR1,900\nRing,LR2,900", undefined, ["Ring"], "Ring: 0"],
    ["a stock in one of its rows", "items", "Item,Rate,Qty\nSoap,20,5\nSoap,20,", undefined, [], "Soap: 5"],
    ["dues", "parties", PARTIES, "add", ["Ram"], "Om: 300, Ram: 8000.5"],
    ["dues of which the first counts", "parties", PARTIES, "one", ["Ram"], "Om: 300, Ram: 5000"],
    ["dues and advances", "parties", WITH_ADVANCE, "add", ["Ram", "Om"], "Om: 0, Ram: 3800"],
    [
      "a supplier's bills",
      "suppliers",
      "Party's Name,Pending\nHUL,130000 Cr\nHUL,100000 Cr\nTotal,230000 Cr",
      undefined,
      [],
      "HUL: 230000",
    ],
    ["bills with numbers", "suppliers", "Inv No,Party,Due\n7,HUL,500\n8,HUL,300\n9,HUL,0", undefined, [], "HUL: 800"],
    [
      "purchases with numbers",
      "suppliers",
      "PurchaseNumber,Party,Due\n7,HUL,500\n8,HUL,300",
      undefined,
      [],
      "HUL: 800",
    ],
    [
      "bills with a row for each item",
      "suppliers",
      "Bill No,Vendor,Item,Balance\n7,HUL,Soap,500\n7,HUL,Oil,500\n8,HUL,Tea,300",
      undefined,
      [],
      "HUL: 800",
    ],
    [
      "one bill of each, with a row for each item",
      "suppliers",
      "Bill No,Vendor,Item,Balance\n7,HUL,Soap,500\n7,HUL,Oil,500",
      undefined,
      [],
      "HUL: 500",
    ],
    ["all dues beside each bill", "suppliers", "Inv No,Party,Due\n7,HUL,800\n8,HUL,800", "one", ["HUL"], "HUL: 800"],
  ])("comes to the same each time: %s", (_, kind, file, repeats, asked, expected) => {
    const { shop, bringIn } = testShop({});
    for (let turn = 0; turn < 2; turn++) {
      expect(bringIn(kind, file, "update", { repeats }).repeated).toEqual(asked);
      const { products, contacts, suppliers } = shop();
      const stocks = products.map(({ name, stock }) => `${name}: ${stock}`);
      const dues = [...contacts, ...suppliers].map(({ name, openingBalance = 0 }) => `${name}: ${openingBalance}`);
      expect([...stocks, ...dues.toSorted()].join(", ")).toBe(expected);
    }
  });

  it("says which barcodes get lost where they are one item", () => {
    const { bringIn } = testShop({});
    const { losses } = bringIn("items", "Item,Barcode,Qty\nJeans,8901,3\nJeans,8902,5", "update", { repeats: "add" });
    expect(losses).toEqual(["Has another barcode in a row above, which is left out: “Jeans”."]);
  });

  it("asks about sizes and colours only where the shop has the bare name", () => {
    const file = "Item,Size,Color,Qty\nJeans,30,Blue,3\nJeans,32,Blue,5";
    const [fresh, known] = [testShop({}), testShop({ products: [aProduct({ name: "Jeans" })] })];
    expect([fresh, known].map(({ bringIn }) => bringIn("items", file).repeated)).toEqual([[], ["Jeans"]]);
    expect(fresh.shop().products.map(({ name, stock }) => `${name}: ${stock}`)).toEqual([
      "Jeans 30 Blue: 3",
      "Jeans 32 Blue: 5",
    ]);
    known.bringIn("items", "Item,Size,Cost\nJeans,30,410");
    expect(known.shop().products).toMatchObject([{ name: "Jeans", cost: 410 }]);
  });

  it.each([
    ["Item,Size,Rate\nTee,1/2 in,30\nTee,1 in,68", ["Tee 1/2 in", "Tee 1 in"]],
    ["Item,Size,Rate\nTee,1/2 in,30\n,1 in,68", ["Tee 1/2 in", "Tee 1 in"]],
    ["Item,Size,Code\nTee,1/2 in,T-1\n,1 in,T-2", ["Tee 1/2 in", "Tee 1 in"]],
    ["Item,Packing,Rate\nSalt,1 kg,28\nSalt,500 gm,15", ["Salt 1 kg", "Salt 500 gm"]],
    ["Item,Shade,Pack,MRP\nPaint,Red,1 l,420\nPaint,Red,4 l,1590", ["Paint Red 1 l", "Paint Red 4 l"]],
    ["Part No,Item,Vehicle,MRP\nB1,Brake,Activa,265\nB2,Brake,Splendor,240", ["Brake Activa", "Brake Splendor"]],
    ["Code,Item,Rate\nLR1,Ring,900\nLR2,Ring,950", ["Ring LR1", "Ring LR2"]],
    ["Item,Cost Code,Design No,Rate\nSilk,KPRA,1101,4200\nSilk,KTRA,1102,4850", ["Silk 1101", "Silk 1102"]],
    ["Item,Color,MRP\nShirt,Red,900\nShirt,Blue,900", ["Shirt Red", "Shirt Blue"]],
    ["Item,Color,MRP\nPhone,Red,900\nMouse,Blue,900", ["Phone", "Mouse"]],
    ["Item,Size,Cost\nPolo Men,M,210\nCap,-,60", ["Polo Men M", "Cap"]],
    ["Item,Pack Size,Color,Rate\nCoffee,50g,,158\nTea 100 gm,100g,Red,40", ["Coffee 50g", "Tea 100 gm"]],
    ["Item,Unit,Packing,Rate\nSugar,Kg,50 kg,42\nTea,Pkt,250 g,90", ["Sugar", "Tea 250 g"]],
    ["Item,Pack Size,Rate\nPen,10,50\nBulb,12,90", ["Pen", "Bulb"]],
  ])("takes what has a price and a size or code of its own for an item, without a question: %s", (file, names) => {
    const { shop, bringIn } = testShop({});
    for (let turn = 0; turn < 2; turn++) {
      expect(bringIn("items", file)).toMatchObject({ added: turn ? 0 : 2, repeated: [], renamed: [] });
      expect(shop().products.map(({ name }) => name)).toEqual(names);
    }
  });

  it.each([
    ["Item,Unit,Rate\nSugar,Kg,45\nSugar,Bag,2200", ["Sugar Kg", "Sugar Bag"]],
    ["Handle,Item,Variation,Rate\n#bs-s,Sheet,Single,520\n#bs-d,Sheet,Double,840", ["Sheet Single", "Sheet Double"]],
    ["Item,Variation,Rate\nTea,TEA 100g,40\nTea,Tea,75\nTea,Teabags,80", ["TEA 100g", "Tea", "Tea Teabags"]],
    ["Item,Size,Rate\nSpanner,2026-12-10,90\nSpanner,14-15,120", ["Spanner 2026-12-10", "Spanner 14-15"]],
    [
      "Brand,Item,Remark,Purchase Price\nACC,Cement,new,365\nUltratech,Cement,new,372",
      ["Cement ACC", "Cement Ultratech"],
    ],
  ])("asks once about one name for several items, and tells them apart by what differs: %s", (file, names) => {
    const { shop, bringIn } = testShop({});
    expect(bringIn("items", file, "update", { repeats: "each" }).repeated).toHaveLength(1);
    expect(bringIn("items", file)).toMatchObject({ added: 0, repeated: [], renamed: [], restocked: 0 });
    expect(shop().products.map(({ name }) => name)).toEqual(names);
  });

  it("gives a new size the name of those that were told apart before", () => {
    const { shop, bringIn } = testShop({});
    bringIn("items", "Item,Size,Qty\nTee,M,5\nTee,L,9", "update", { repeats: "each" });
    expect(bringIn("items", "Item,Size,Qty\nTee,M,5\nTee,XL,4").repeated).toEqual([]);
    expect(shop().products.map(({ name, stock }) => `${name}: ${stock}`)).toEqual([
      "Tee M: 5",
      "Tee L: 9",
      "Tee XL: 4",
    ]);
  });

  it("leaves their names to items that have one name in the file, and are known by their codes", () => {
    const { shop, bringIn } = testShop({});
    bringIn("items", "Code,Item,Sale Price\nT-M,Medium Tee,300\nT-L,Large Tee,300");
    bringIn("items", "Code,Item,Sale Price\nT-M,Tee,310\nT-L,Tee,320", "update", { renamed: "same" });
    expect(shop().products.map(({ name, price }) => `${name}: ${price}`)).toEqual([
      "Medium Tee: 310",
      "Large Tee: 320",
    ]);
  });

  it("sells at the purchase price of the last batch, or the average of several places, where the file has no other", () => {
    const { shop, bringIn } = testShop({});
    bringIn("items", "Item,Batch,Qty,Purchase Price\nCrocin,A,40,24.10\nCrocin,B,25,24.60", "update", {
      hasBatches: true,
    });
    bringIn("items", "Item,Godown,Qty,Purchase Price\nPutty,A,23,610\nPutty,B,11,625\nTotal,,34,");
    expect(shop().products).toMatchObject([
      { price: 24.6, cost: 24.6, stock: 65 },
      { price: 614.85, cost: 614.85, stock: 34 },
    ]);
  });

  it("keeps the last price that a row gives", () => {
    const { shop, bringIn } = testShop({});
    bringIn("items", BATCHES);
    bringIn("items", UNITS);
    expect(shop().products).toMatchObject([{ price: 30, cost: 20.59 }, { name: "Pan 40" }, { price: 14, unit: "pcs" }]);
  });
});

describe("people of one name", () => {
  const FILE =
    "Name,Father,Village,Balance\nRam,Shiv,Piplaj,500\nOm,Hari,Piplaj,200\nRam,Gopal,Piplaj,300\nTotal,,,1000";

  it("stay apart where the user says so, also when the file comes again", () => {
    const { bringIn, shop } = testShop({});
    const people = () =>
      shop()
        .contacts.map(({ name, notes = "", openingBalance }) => `${name} ${notes} ${openingBalance}`)
        .toSorted();
    // The total does not tell who they are.
    expect(bringIn("parties", FILE, "update", { repeats: "each" }).repeated).toEqual(["Ram"]);
    const apart = ["Om  200", "Ram Gopal, Piplaj 300", "Ram Shiv, Piplaj 500"];
    expect(people()).toEqual(apart);
    expect(bringIn("parties", FILE)).toMatchObject({ added: 0, repeated: [] });
    expect(people()).toEqual(apart);
  });

  it("are one where nothing but the amount differs, and so are suppliers", () => {
    const same = FILE.replace("Gopal", "Shiv");
    expect(testShop({}).bringIn("parties", same).repeated).toEqual([]);
    expect(testShop({}).bringIn("suppliers", FILE).repeated).toEqual([]);
  });
});

describe("packs of one name at several MRPs", () => {
  const stocks = ({ shop }: ReturnType<typeof testShop>) =>
    shop().products.map(({ name, mrp, price, stock }) => [name, mrp, price, stock].join(" "));

  it("are different items where the user says so, and stay so in the next files", () => {
    const tested = testShop({});
    // No total tells whether they are one.
    expect(tested.bringIn("items", `${PACKS}\nTotal,,,180`, "update", { repeats: "each" }).repeated).toEqual([
      "Parle-G",
    ]);
    expect(stocks(tested)).toEqual(["Parle-G 5 4.4 100", "Parle-G 10 8.9 60", "Monaco 10 8.8 20"]);

    expect(tested.bringIn("items", PACKS)).toMatchObject({ added: 0, updated: 3, repeated: [], restocked: 0 });
    tested.bringIn("items", "Item,MRP,Rate,Qty\nParle-G,10,9,50");
    expect(stocks(tested)).toEqual(["Parle-G 5 4.4 100", "Parle-G 10 9 50", "Monaco 10 8.8 20"]);
    tested.bringIn("items", "Item,MRP,Rate,Qty\nParle-G,12,11,40\nParle-G,5,4.5,90");
    expect(stocks(tested)).toEqual(["Parle-G 5 4.5 90", "Parle-G 12 11 40", "Monaco 10 8.8 20"]);
  });

  it("are asked about in a price list too, but not in a list of batches", () => {
    const file = "Item,MRP,Rate\nParle-G,5,4.4\nParle-G,10,8.9";
    expect(testShop({}).bringIn("items", file).repeated).toEqual(["Parle-G"]);
    expect(testShop({}).bringIn("items", file, "update", { hasBatches: true }).repeated).toEqual([]);
  });

  it.each([
    ["Design,Item,Rate\nGM-1,Kurti,545\nGM-2,Kurti,545", ["Kurti GM-1", "Kurti GM-2"]],
    ["Item,RAM/ROM,Rate,Offer\nA17,6/128,16480,\nA17,8/128,17890,500 off", ["A17 6/128", "A17 8/128"]],
  ])("get names by what a price list says beside them: %j", (file, names) => {
    const tested = testShop({});
    expect(tested.bringIn("items", file, "update", { repeats: "each" }).repeated).toHaveLength(1);
    expect(tested.shop().products.map(({ name }) => name)).toEqual(names);
  });
});
