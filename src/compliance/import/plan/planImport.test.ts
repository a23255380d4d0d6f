/*
 * Feeds short comma-separated texts to the import of items, parties, suppliers and unpaid bills,
 * and checks both what the plan reports and what the shop then holds. Each test starts from its
 * own testShop: plan gives the report for a file, bringIn also writes it, and shop() or dues() is
 * called afresh to read the state after that. Rows are counted from the heading as row 1, so the
 * first record is row 2. The texts in the array after the file are the answers to the questions an
 * import asks, and "skip" leaves records alone that are known already. Several tests bring in the
 * same file twice, as a second import must not add or owe anything again.
 */
import { describe, expect, it } from "vitest";
import { pnl } from "@/store/sales/pnl";
import { fmtQty } from "@/store/stock/units";
import { aParty, aPayment, aProduct, aSale } from "@/test/builders";
import { testShop } from "../testShop";
import { changesOf } from "./patches";

describe("items", () => {
  // Tests below rely on the order, oil at 0 and soap at 1, and compare with these very objects to
  // see that a record was not rewritten.
  const products = [
    aProduct({ name: "Oil 15 L", price: 2100, cost: 1900, stock: 8, prices: { wholesale: 2050, distributor: 2000 } }),
    aProduct({ name: "Soap", barcode: "890", price: 25, cost: 18, stock: 72 }),
  ];
  // Row 3 has the name of the oil but the barcode of the soap, so the two ways of matching
  // disagree. Rows 4 and 7 are one new item in two spellings.
  const file = `Item,Barcode,Cost,Rate,Wholesale price,Qty
    oil 15 l,,,,2060,
    Oil 15 L.,890,,26,,0
    Oil 1.5 L,,200,230,,12
    चावल 5kg,,300,,,4
    चीनी 5kg,,,240,,
    OIL 1.5L,,,235,,`;

  // Six rows give a count of 5, because rows 4 and 7 come in as one item: 3 added and 2 updated.
  it("are found by barcode before name, and change only in what the row gives", () => {
    const { shop, bringIn } = testShop({ products });
    const plan = bringIn("items", file);
    expect(plan).toMatchObject({ added: 3, updated: 2, count: 5, batch: { label: "5 items" } });
    // An empty cell leaves a value as it is, while a written 0 counts: the soap falls from 72 to 0
    // and the oil keeps its 8. The item of rows 4 and 7 takes name and price 235 from the later
    // row, but keeps cost 200 and stock 12 from the earlier one, whose cells are empty in row 7.
    expect(shop().products.map(({ name, price, cost, stock }) => [name, price, cost, stock])).toEqual([
      ["Oil 15 L", 2100, 1900, 8],
      ["Soap", 26, 18, 0],
      ["OIL 1.5L", 235, 200, 12],
      ["चावल 5kg", 300, 300, 4],
      ["चीनी 5kg", 240, 0, 0],
    ]);
    // The wholesale price is merged into the price levels. Replacing the whole object would lose
    // the distributor price of 2000.
    expect(shop().products[0].prices).toEqual({ wholesale: 2060, distributor: 2000 });
    expect(plan.notes).toEqual([
      { row: 5, msg: "No sale price, used purchase price", lost: true, name: "चावल 5kg" },
      { row: 7, msg: "Same item as row 4, written over it" },
    ]);
    // A line has an update where it changes an item of the shop, and none where it adds one. The
    // merged rows 4 and 7 make a single line.
    expect(plan.lines.map(({ name, update }) => [name, Boolean(update)])).toEqual([
      ["Oil 15 L", true],
      ["Soap", true],
      ["OIL 1.5L", false],
      ["चावल 5kg", false],
      ["चीनी 5kg", false],
    ]);
    // The name in row 2 is written in small letters, yet no change of name is listed.
    expect(changesOf(plan.lines[0].update!)).toEqual([{ label: "Wholesale price", from: "₹2,050", to: "₹2,060" }]);
  });

  // Case, punctuation, word order of the file and "LTR" for "L" do not matter for finding the
  // item, and the shop's own spelling wins.
  it("keep their names where the file only writes them in another way", () => {
    const { shop, bringIn } = testShop({ products });
    const { lines } = bringIn("items", "Item,Rate\nSOAP.,26\nOIL-15 LTR,2110");
    // The shop keeps its order, oil first, while the lines follow the file, soap first.
    expect(shop().products.map(({ name, price }) => [name, price])).toEqual([["Oil 15 L", 2110], ["Soap", 26]]); // prettier-ignore
    expect(lines.map(({ name }) => name)).toEqual(["Soap", "Oil 15 L"]);
  });

  // All four covers share the code 7, so the code alone must not make them one. The prices 100 to
  // 103 tell them apart afterwards.
  it("with a plus behind their names are others than those without, and parties are not", () => {
    const { shop, bringIn, dues } = testShop({ contacts: [aParty({ name: "Ram & Sons", phone: "" })] });
    const names = ["Cover S9", "Cover S9+", "Cover 9 Pro", "Cover 9 Pro+"];
    const file = ["Item,Code,Rate", ...names.map((name, at) => `${name},7,${100 + at}`)].join("\n");
    // The second round must add 0: each row has to find its own item again in spite of the common
    // code.
    for (const added of [4, 0]) expect(bringIn("items", file, ["No: "])).toMatchObject({ added, open: [], notes: [] });
    // "PLUS" as a word and a plus after a space both mean the item with the plus, so 101 becomes
    // 150 and 103 becomes 160, while 100 and 102 stay.
    bringIn("items", "Item,Rate\nCOVER S9 PLUS,150\nCover 9 Pro +,160");
    expect(shop().products.map(({ name, price }) => `${name} ${price}`)).toEqual([
      "Cover S9 100",
      "Cover S9+ 150",
      "Cover 9 Pro 102",
      "Cover 9 Pro+ 160",
    ]);
    // For parties a plus reads like an ampersand, so the 500 goes to the khata that is there and
    // no second one is opened.
    bringIn("parties", "Name,Balance\nRam + Sons,500");
    expect(dues()).toEqual([["Ram & Sons", 500]]);
  });

  // Between two words the plus finds "Calcium & Vitamin D3", which goes to 95. "Note 9 Pro + 5G"
  // is still another item than "Note 9 Pro 5G": that one stays at 90 and a third is added at 99.
  it("are the same with a plus between two words as with an ampersand", () => {
    const names = ["Calcium & Vitamin D3", "Note 9 Pro 5G"];
    const { shop, bringIn } = testShop({ products: names.map((name) => aProduct({ name, price: 90 })) });
    bringIn("items", "Item,Rate\nCalcium + Vitamin D3,95\nNote 9 Pro + 5G,99");
    expect(shop().products.map(({ price }) => price)).toEqual([95, 90, 99]);
  });

  it("whose row says nothing new stay the very same records", () => {
    const { shop, bringIn } = testShop({ products });
    bringIn("items", "Item,Rate,Wholesale price,Qty\nOil 15 L,2100,2050,8\nSoap,26,,72");
    // toBe asks for the same object, so an equal copy would fail here too.
    expect(shop().products[0]).toBe(products[0]);
    expect(shop().products[1].price).toBe(26);
  });

  // The last two numbers are the stock expected for the soap, which has 60 here and 72 in the
  // file, and the stock expected for items that had none before.
  it.each([
    ["The stock in the app", 60, 5],
    ["The stock in the file", 72, 5],
    ["It is not our stock", 60, 0],
  ])(
    "that were sold since their price list was exported have the stock that the user picks: %s",
    (pick, stock, ofNew) => {
      const { biz, shop, plan, bringIn } = testShop({
        products: [{ ...products[1], stock: 60 }, aProduct({ id: "p9", name: "Pen", price: 10, stock: 0 })],
      });
      const stocks = () => shop().products.map((item) => [item.name, item.price, item.stock]);
      const file = "Item,Rate,Qty\nSoap,26,72\nPen,10,5\nTea,300,5";
      // The pen differs as well, 0 here against 5 in the file, but is not counted: an item without
      // stock takes the file's figure without being in conflict.
      expect(plan("items", file).open.map(({ text }) => text)).toContain("The file has another stock of 1 item");
      bringIn("items", file, [pick]);
      // The price of 26 is taken whatever the answer is, as the question concerns the stock alone.
      expect(stocks()).toEqual([["Soap", 26, stock], ["Pen", 10, ofNew], ["Tea", 300, ofNew]]); // prettier-ignore
      biz.getState().undoImport(biz.getState().auditLogs[0].undo!.importData!);
      // Undoing removes the new tea and puts back price and stock of the others. The entry is read
      // from the front of the audit log, so nothing else may be logged between the import and this
      // step.
      expect(stocks()).toEqual([["Soap", 25, 60], ["Pen", 10, 0]]); // prettier-ignore
    },
  );

  // The rice is counted in whole numbers at first. The new unit has to be in force before the
  // quantity is shown, or the half kilo would be lost.
  it("that get another unit are counted in its decimals", () => {
    const rice = aProduct({ name: "Rice", unitPrecision: 0, price: 60, stock: 3 });
    const { shop, bringIn } = testShop({ products: [rice] });
    const { lines } = bringIn("items", "Item,Qty\nRice,12.5 KG");
    expect(fmtQty(shop().products[0].stock, shop().products[0])).toBe("12.5 KG");
    // The log holds the difference and the result: 12.5 less the 3 that were there is 9.5.
    expect(shop().products[0].stockLog).toMatchObject([{ delta: 9.5, after: 12.5 }]);
    expect(changesOf(lines[0].update!).map(({ label }) => label)).toEqual(["Unit", "Stock qty"]);
  });

  // At 0.05 a gram, the file's 50 a kilogram is the same price, but figures are not converted.
  // Written as it stands it would be a thousand times too high, so the HSN code alone is taken.
  it("that are counted in grams take nothing from a file in kilograms but texts", () => {
    const rice = aProduct({ name: "Rice", unit: "g", price: 0.05, stock: 9750 });
    const { shop, bringIn } = testShop({ products: [rice] });
    const { notes, open } = bringIn("items", "Item,Unit,HSN,Rate,Cost,Qty\nRice,kg,1006,50,40,10");
    expect(shop().products).toMatchObject([{ ...rice, hsn: "1006" }]);
    const msg = "Counted in g here, prices and stock in kg left out";
    expect([open, notes]).toEqual([[], [{ row: 2, msg, lost: true, name: "Rice" }]]);
  });

  // The foreign unit may stand in a unit column, behind the quantity, or behind the rate as in
  // "5200/quintal". A pack size such as "50 KG" is also another unit than a plain kg.
  it.each([
    ["kg", "Item,Unit,Rate\nSugar,Bag,2200", "kg here, prices and stock in bag"],
    ["kg", "Item,Unit,Rate\nSugar,Tin,700", "kg here, prices and stock in tin"],
    ["kg", "Item,Stock\nSugar,3 bags", "kg here, prices and stock in bag"],
    ["kg", "Item,Unit,Rate\nSugar,50 KG,2200", "kg here, prices and stock in 50 kg"],
    ["pcs", "Item,Qty,Sale Price\nSugar,2 box,46", "pcs here, prices and stock in box"],
    ["kg", "Item,Qty,Rate\nSugar,1.5 MT,52500", "kg here, prices and stock in mt"],
    ["kg", "Item,Rate\nSugar,5200/quintal", "kg here, prices and stock in quintal"],
  ])("that are counted in %s keep their figures where the file has others: %s", (unit, file, units) => {
    // The whole record is compared at the end, so neither price, cost, stock nor unit may have
    // moved.
    const sugar = aProduct({ name: "Sugar", unit, price: 45, cost: 41, stock: 100 });
    const { shop, bringIn } = testShop({ products: [sugar] });
    expect(bringIn("items", file).losses).toEqual([expect.stringContaining(units)]);
    expect(shop().products).toEqual([sugar]);
  });

  // The sale in the stock log is what shows that 10 is the price of a piece. The 120 for a box or
  // strip must not replace it.
  it.each(["box", "strip"])("that were sold by the piece, though they name no unit, have no price of a %s", (unit) => {
    const stockLog = [{ date: "2026-07-10", time: "11:00", delta: -6, reason: "sale", after: 30 }];
    const soap = aProduct({ name: "Soap", price: 10, stock: 30, stockLog });
    const { shop, bringIn } = testShop({ products: [soap] });
    const { losses } = bringIn("items", `Item,Unit,Rate,Qty\nSoap,${unit},120,5`);
    expect(losses).toEqual([`Counted in pcs here, prices and stock in ${unit} left out: “Soap”.`]);
    expect(shop().products).toEqual([soap]);
  });

  // Price and stock are what is expected after the second list. The same unit brings in 5300 and
  // 12, while another one leaves 5200 and the 12.35 that remain after the sale.
  it.each([
    ["Quintal", 5300, 12],
    ["Box", 5200, 12.35],
    ["50 kg", 5200, 12.35],
  ])(
    "that came in by the quintal are sold by parts of it, and then take from a list by the %s ₹%d",
    (unit, price, stock) => {
      const { biz, shop, bringIn } = testShop({});
      bringIn("items", "Item,Unit,Rate,Qty\nSteel,Quintal,5200,12.75");
      const [{ id }] = shop().products;
      // Selling a part, 0.4 of 12.75, leaves 12.35 and gives the item a history of fractional
      // sales before the next list comes.
      biz.getState().addSale(aSale({ lines: [{ productId: id, name: "Steel", qty: 0.4, price: 5200 }] }));
      expect(shop().products).toMatchObject([{ price: 5200, stock: 12.35 }]);
      bringIn("items", `Item,Unit,Rate,Qty\nSteel,${unit},5300,12`, ["The stock in the file"]);
      expect(shop().products).toMatchObject([{ price, stock }]);
    },
  );

  // Neither answer may let the box row in: adding up would give 99, and taking the last row would
  // give 9 at a price of 340. The strip row alone counts, with 90 at 34.
  it.each(["Add up", "Only the last"])(
    "sold by the strip keep their stock where a list has strips and boxes: %s",
    (pick) => {
      const { biz, shop, bringIn } = testShop({});
      bringIn("items", "Item,Unit,Rate,Qty\nDolo,Strip,30,100");
      const [{ id }] = shop().products;
      biz.getState().addSale(aSale({ lines: [{ productId: id, name: "Dolo", qty: 1, price: 30 }] }));
      bringIn("items", "Item,Unit,Rate,Qty\nDolo,Strip,34,90\nDolo,Box,340,9", [pick, "The stock in the file"]);
      expect(shop().products).toMatchObject([{ price: 34, stock: 90 }]);
    },
  );

  // The tonne price of the steel, 54000 against 5200, is left out. The onions go from 1000 to
  // 5800, since a steep rise by itself is no sign of another unit.
  it("sold by the quintal take none of the prices by the tonne, but dear onions", () => {
    const stockLog = [{ date: "2026-07-10", time: "11:00", delta: -0.5, reason: "sale", after: 30 }];
    const sold = (name: string, price: number) => aProduct({ name, price, unitPrecision: 3, stock: 30, stockLog });
    const { shop, bringIn } = testShop({ products: [sold("Steel", 5200), sold("Onion", 1000)] });
    const { losses } = bringIn("items", "Item,Unit,Rate\nSteel,Tonne,54000\nOnion,Quintal,5800");
    expect(losses).toEqual(["Counted in pcs here, prices and stock in tonne left out: “Steel”."]);
    expect(shop().products.map(({ price }) => price)).toEqual([5200, 5800]);
  });

  // The list that says "PCS" has to come before the one that says "Strip": it must not turn the
  // item into one counted by the piece, for which 34 a strip would then be refused.
  it("sold by the strip take their prices from such a list also after one that calls all of them pieces", () => {
    const { biz, shop, bringIn } = testShop({});
    bringIn("items", "Item,Unit,Rate\nDolo,Strip,30");
    const [{ id }] = shop().products;
    biz.getState().addSale(aSale({ lines: [{ productId: id, name: "Dolo", qty: 1, price: 30 }] }));
    for (const row of ["PCS,32", "Strip,34"]) bringIn("items", `Item,Unit,Rate\nDolo,${row}`);
    expect(shop().products).toMatchObject([{ price: 34 }]);
  });

  // Although the answer is to add up, 5 rolls and 90 metres do not make 95. The metres stay and
  // the rolls are reported.
  it("of which a row counts rolls and another metres have the metres", () => {
    const { batch, losses } = testShop({}).plan("items", "Item,Qty\nPipe,5 Roll\nPipe,90 Mtr", ["Add up"]);
    expect(batch.products.add).toMatchObject([{ stock: 90, unit: "m" }]);
    expect(losses).toEqual(["Counted in m here, prices and stock in roll left out: “Pipe”."]);
  });

  // Each item is followed by its godowns, which repeat its stock: Lux has 15, of which 10 are in
  // Main and 5 in Shop. Taking all rows would count everything twice and give 1600 instead of 800.
  it("with godowns below or above them come in as the user says, and their worth stands beside the file's total", () => {
    const godowns = "Lux,15,450\nMain,10,300\nShop,5,150\nDove,7,350\nMain,3,150\nShop,4,200\nGrand Total,,800";
    const read = (pick: string) =>
      testShop({}).plan("items", `Particulars,Quantity,Value\n${godowns}`, [pick, "Add up"]);
    const { lines, sums } = read("Leave out “Main”, “Shop”");
    expect(lines.map(({ name }) => name)).toEqual(["Lux", "Dove"]);
    // With the other answer the godowns become the items and their rows are added up, 10 and 3 for
    // Main, 5 and 4 for Shop. Lux and Dove are then not added.
    expect(read("Import them").batch.products.add).toMatchObject([
      { name: "Main", stock: 13 },
      { name: "Shop", stock: 9 },
    ]);
    // The stock is 15 and 7, the value 450 and 350, which meets the file's own total. The total
    // row itself never becomes an item.
    expect(sums.map(({ label, sum }) => `${label} ${sum}`)).toEqual([
      "Stock imported 22",
      "Stock value imported ₹800",
      "Total in the file ₹800",
    ]);
  });

  // A comma without quotes, in "1,200" or in "Pen, blue", shifts the cells behind it by one. Such
  // a row would get a wrong price and stock, so it is left out whole while its neighbours come in.
  it.each([
    ["Item,Rate,Qty\nRice,1,200,50 kg\nTea,300,5\nSalt,20,9", "Cut in two at a comma: “Rice”."],
    ["Item,Rate,Qty\nPen, blue,4,200\nTea,300,5\nSalt,20,9", "Cut in two at a comma: “Pen”."],
  ])("whose figures stand in other columns than those of the list are left out and named: %s", (file, loss) => {
    const { lines, losses, open } = testShop({}).plan("items", file, ["No: "]);
    expect([lines.map(({ name }) => name), losses, open]).toEqual([["Tea", "Salt"], [loss], []]);
  });

  // The 90000 is for a kilogram but the saffron is counted as 500 g, so it gets a price of 0 and
  // not 90000 a gram. A packet and a piece count as the same, so Maggi keeps its price.
  it("whose stock names another unit than the column beside it have that, and no price for the other one", () => {
    const file = "Item,Unit,Rate,Qty\nSaffron,Kg,90000,500 gm\nMaggi,Packet,12,50 pcs\nPens,Pcs,40,5 box";
    const { batch, losses } = testShop({}).plan("items", file);
    expect(batch.products.add.map(({ stock, unit, price }) => [stock, unit, price])).toEqual([
      [500, "g", 0],
      [50, "packet", 12],
      [5, "pcs", 40],
    ]);
    expect(losses[0]).toBe("A price is for another unit than the stock, left out: “Saffron”.");
  });

  // A merged cell arrives as a value in its first row and blanks below. The blank is not filled
  // with the 9 from above, but gives 0 and a loss that names the item.
  it("whose price is merged over several rows are named", () => {
    const file = "Item,Qty,Rate\nLays,5,9\nLays Green,6,\nKurkure,8,18";
    const { losses, batch } = testShop({}).plan("items", file);
    expect([losses, batch.products.add.map(({ price }) => price)]).toEqual([["No price: “Lays Green”."], [9, 0, 18]]);
  });

  // The second "STOCK" and the repeated headings must not turn into items.
  it("go on below the titles and headings of the next page", () => {
    const file = "STOCK\nItem,Rate,Qty\nTea,300,5\nSTOCK\nItem,Rate,Qty\nSalt,20,9";
    expect(
      testShop({})
        .plan("items", file)
        .lines.map(({ name }) => name),
    ).toEqual(["Tea", "Salt"]);
  });

  it("are shown from the beginning and from the end of their list", () => {
    const names = "ABCDEFGHIJKLMN".split("");
    const { lines, moreLines } = testShop({}).plan("items", ["Item", ...names].join("\n"));
    expect([lines.map(({ name }) => name).join(""), moreLines]).toEqual(["ABCDEFGHKLMN", 2]);
  });

  // The apostrophe that marks a cell as text is taken off. From two codes in one cell none is
  // chosen, as either could be the wrong one, and row 3 gets a note.
  it("have a barcode as a scanner reads it, or none where a cell has two", () => {
    const file = "Item,Barcode\nDove,'8901030000003\nLux,8901030000001/8901030000002";
    const { batch, notes } = testShop({}).plan("items", file);
    expect(batch.products.add.map(({ barcode }) => barcode)).toEqual(["8901030000003", undefined]);
    expect(notes).toContainEqual({ row: 3, msg: expect.stringContaining("is more than one, left out") });
  });

  // The cost of 0.00 is passed over, so 12 stays, and no loss is reported for "Pcs" against
  // packet.
  it("take the price of a piece for a packet, and never a price of 0", () => {
    const maggi = aProduct({ name: "Maggi", unit: "packet", price: 14, cost: 12 });
    const { shop, bringIn } = testShop({ products: [maggi] });
    expect(bringIn("items", "Item,Unit,Cost,Rate\nMaggi,Pcs,0.00,15").losses).toEqual([]);
    expect(shop().products).toMatchObject([{ price: 15, cost: 12 }]);
  });

  // The dal is found by its code although the file has 7 for "007", and so it takes the new name.
  // Its codes keep their zeros. Tea has no earlier code to go by and stays "8", while "902.00" is
  // brought to the four digits of an HSN code.
  it("keep the zeros in front of their codes that Excel drops from an exported list", () => {
    const dal = aProduct({ name: "Dal", sku: "007", barcode: "012345678905", hsn: "0713", price: 100 });
    const { shop, bringIn } = testShop({ products: [dal] });
    bringIn("items", "Item,Code,Barcode,HSN,Rate\nToor Dal,7,12345678905,713,110\nTea,8,,902.00,300");
    expect(shop().products).toMatchObject([
      { name: "Toor Dal", sku: "007", barcode: "012345678905", hsn: "0713", price: 110 },
      { name: "Tea", sku: "8", hsn: "0902" },
    ]);
  });

  // Soap and tea show the same shortened barcode, and salt and rice the same "N/A" and 0. Matching
  // by any of these would merge different items. "1E5" in the code column is kept as a code.
  it("are not made one by a code that is none, and keep a barcode that Excel cut short", () => {
    const { shop, bringIn } = testShop({ products });
    const rows = ["Soap,-,8.90123E+12,26", "Tea,-,8.90123E+12,90", "Salt,N/A,0,20", "Rice,n/a,0,60", "Ghee,1E5,,600"];
    const { notes } = bringIn("items", ["Item,Code,Barcode,Rate", ...rows].join("\n"));
    expect(
      shop()
        .products.slice(1)
        .map(({ name, sku, barcode, price }) => [name, sku || barcode, price]),
    ).toEqual([
      ["Soap", "890", 26],
      ["Tea", undefined, 90],
      ["Salt", undefined, 20],
      ["Rice", undefined, 60],
      ["Ghee", "1E5", 600],
    ]);
    // The list is compared in full, so the dashes, "N/A" and zeros are passed over without a note.
    expect(notes).toEqual(
      [2, 3].map((row) => ({ row, msg: 'Barcode "8.90123E+12" was cut short by Excel, left out' })),
    );
  });

  // For a barcode that two items share, the active one is meant, unless the file has a row for the
  // archived one too. Then each row goes to its own item.
  it("that share a barcode with the archived one that they replaced are the ones meant", () => {
    const twins = ["archived", "active"].map((status) =>
      aProduct({ name: status, barcode: "8901", price: 12, status }),
    );
    const { shop, bringIn } = testShop({ products: twins });
    const prices = () => shop().products.map(({ price }) => price);
    bringIn("items", "Item,Barcode,Rate\nMaggi,8901,15");
    expect(prices()).toEqual([12, 15]);
    // A list of all items has a row for each.
    bringIn("items", "Item,Barcode,Rate\nArchived,8901,11\nMaggi,8901,16");
    expect(prices()).toEqual([11, 16]);
  });

  // "30+" is not read as 30. With neither figure usable the row says nothing new, so the soap
  // stays the same object.
  it("keep a price that the file does not give in figures, and that is said", () => {
    const { shop, bringIn } = testShop({ products });
    const { notes } = bringIn("items", "Item,Cost,Rate\nSoap,on order,30+");
    expect(shop().products[1]).toBe(products[1]);
    expect(notes.map(({ msg }) => msg)).toEqual([
      'Sale price "30+" not understood',
      'Purchase price "on order" not understood',
    ]);
  });

  // The 2 known items are still reported as updated, but count covers just the 3 that are written.
  it("that are known stay untouched when they are skipped", () => {
    const { shop, bringIn } = testShop({ products });
    expect(bringIn("items", file, [], "skip")).toMatchObject({ added: 3, updated: 2, count: 3 });
    expect(shop().products.slice(0, 2)).toEqual(products);
  });
});

describe("a balance", () => {
  const LEFT_OUT = "Has bills or payments here, balance left out";
  const REPLACED = "Replaces the balance in the app";

  // A balance from a file would count again what bills or payments here already cover, so it is
  // not written where there are any.
  it("is left out where a customer's account is in use", () => {
    const { bringIn, dues } = testShop({
      contacts: [
        aParty({ name: "Billed", openingBalance: 100 }),
        aParty({ name: "Paying", phone: "", openingBalance: 500, openingPayments: [aPayment({ amount: 200 })] }),
        aParty({ name: "राम स्टोर", phone: "", openingBalance: 50 }),
      ],
      sales: [aSale({ customer: "Billed", mode: "credit" }), aSale({ customer: "राम स्टोर" })],
    });
    const plan = bringIn(
      "parties",
      "Name,Mobile,Balance\nOther name,98000 00147,900\nPaying,,500\nराम  स्टोर.,,75\nNew,,10\nNEW,,20",
    );
    // Row 2 finds "Billed" by its phone, in spite of the other name. Row 3 gives no note, as its
    // 500 is the opening balance that is there already. In a replacement, lost is the old balance,
    // 50, and in a refusal it is the file's, 900.
    expect(plan).toMatchObject({
      added: 1,
      updated: 3,
      notes: [
        { row: 2, msg: LEFT_OUT, lost: 900, name: "Other name" },
        { row: 4, msg: REPLACED, lost: 50, name: "राम स्टोर." },
        { row: 6, msg: "Same party as row 5, dues added up" },
      ],
    });
    expect(changesOf(plan.lines[0].update!)).toEqual([]);
    // Billed owes its opening 100 and its bill, Paying 500 less the 200 paid, and New the 10 and
    // 20 of its two rows.
    expect(dues()).toEqual([
      ["New", 30],
      ["Billed", 1100],
      ["Paying", 300],
      ["राम स्टोर", 75],
    ]);
  });

  // The party still comes in, without a balance. Values that fail for the same reason share one
  // message, which quotes the first of them.
  it("with a word behind it that may mean anything is left out and named", () => {
    const { lines, losses } = testShop({}).plan("parties", "Name,Balance\nOm,500 Rs\nRam,300 advance\nTara,1.5 L");
    expect(lines.map(({ summary }) => summary)).toEqual(["₹500", "", ""]);
    expect(losses).toEqual(['Balance (udhar) "300 advance" not understood: “Ram”, “Tara”.']);
  });

  it("of nothing, or an advance, ends an old due; an empty one says nothing", () => {
    const names = ["Paid", "Ahead", "Blank"];
    const { plan, bringIn, shop, dues } = testShop({
      contacts: [...names, "New"].map((name) => aParty({ name, phone: "", openingBalance: name === "New" ? 0 : 500 })),
    });
    const file = "Name,Balance\nPaid,0.00\nAhead,200 Cr\nBlank,\nNew,0\nNewer,0";
    // When known parties are skipped their old dues stay, so no replacement may be announced.
    expect(plan("parties", file, [], "skip").notes.map(({ msg }) => msg)).not.toContain(REPLACED);
    const { notes } = bringIn("parties", file);
    // Row 3 has two notes: the advance of 200 is not kept, and the old due of 500 ends all the
    // same.
    expect(notes).toEqual([
      { row: 2, msg: REPLACED, lost: 500, name: "Paid" },
      { row: 3, msg: "Advance / credit balance left out", lost: 200, name: "Ahead" },
      { row: 3, msg: REPLACED, lost: 500, name: "Ahead" },
    ]);
    // Blank keeps its 500, since an empty cell is not a 0. Newer stands first as a new party, and
    // its 0 is not stored as an opening balance.
    expect(dues()).toEqual([["Newer", 0], ["Paid", 0], ["Ahead", 0], ["Blank", 500], ["New", 0]]); // prettier-ignore
    expect(shop().contacts[0]).not.toHaveProperty("openingBalance");
  });

  // Staff get no supplier payments to look at, so it cannot be told whose account is in use. Both
  // balances then stay, while the owner's import still changes B from 50 to 70.
  it.each([
    ["the owner", true, [100, 70]],
    ["staff, who cannot see which are", false, [100, 50]],
  ])("is left out where a supplier's account is in use, for %s", (_, seesCosts, openings) => {
    const suppliers = [
      { id: "a", name: "A", openingBalance: 100 },
      { id: "b", name: "B", openingBalance: 50 },
    ];
    const supplierPayments = seesCosts ? [{ ...aPayment({ amount: 10 }), supplierId: "a" }] : [];
    const { shop, bringIn } = testShop({ suppliers, supplierPayments }, { seesCosts });
    expect(bringIn("suppliers", "Name,Balance\nA,80\nB,70").notes[0]).toMatchObject({
      row: 2,
      msg: LEFT_OUT,
      lost: 80,
    });
    expect(shop().suppliers.map((supplier) => supplier.openingBalance)).toEqual(openings);
  });
});

describe("a customer", () => {
  // The phone decides between parties of one name. In the second round each row must find its own
  // khata, so nothing is added and the dues stay as they are.
  it("is not taken for a namesake in the same file who has another phone, and both keep what they owe", () => {
    const { bringIn, dues } = testShop({ contacts: [aParty({ name: "Ramesh", phone: "9800000001" })] });
    const file = "Name,Mobile,Balance\nRamesh,9800000002,700\nRamesh,9800000001,500\nRamesh,9800000003,90";
    for (const added of [2, 0]) {
      expect(bringIn("parties", file)).toMatchObject({ added, notes: [] });
      expect(dues()).toEqual([["Ramesh", 90], ["Ramesh", 700], ["Ramesh", 500]]); // prettier-ignore
    }
  });

  // Neither party keeps the shared number, and each still has its own balance.
  it("shares no phone with another one, as the bills of both would be in one khata", () => {
    const { bringIn, dues, shop } = testShop({});
    bringIn("parties", "Name,Mobile,Balance\nRam,9800000147,500\nSham,9800000147,200");
    expect([dues(), shop().contacts.map(({ phone }) => phone)]).toEqual([[["Sham", 200], ["Ram", 500]], ["", ""]]); // prettier-ignore
  });

  // The new phone belongs to no one yet, so the first Ramesh gets it. Were the repeated row
  // applied again, it could change the second one as well.
  it("gets the new phone of a row that a file has twice, and its namesake keeps his own and what he owes", () => {
    const phones = ["9800000001", "9800000002"];
    const { shop, bringIn, dues } = testShop({
      contacts: phones.map((phone) => aParty({ name: "Ramesh", phone })),
      sales: phones.map((custPhone, at) =>
        aSale({ customer: "Ramesh", custPhone, mode: "credit", amount: [1000, 500][at] }),
      ),
    });
    const { notes } = bringIn("parties", "Name,Mobile\nRamesh,9800000003\nRamesh,9800000003");
    expect(notes).toEqual([{ row: 3, msg: "Same party as row 2, skipped" }]);
    expect(shop().contacts.map(({ phone }) => phone)).toEqual(["9800000003", "9800000002"]);
    expect(dues()).toEqual([["Ramesh", 1000], ["Ramesh", 500]]); // prettier-ignore
  });

  // The sale carries the old number, so a change of phone must not cut it off from its khata.
  it("keeps the bills of the khata under a new phone", () => {
    const { shop, bringIn, dues } = testShop({
      contacts: [aParty({ name: "Billed", phone: "9800000001" }), aParty({ name: "Idle", phone: "9800000002" })],
      sales: [aSale({ customer: "Billed", custPhone: "9800000001", mode: "credit", amount: 1180 })],
    });
    bringIn("parties", "Name,Mobile\nBilled,9700000001\nIdle,9700000002");
    expect(dues()[0]).toEqual(["Billed", 1180]);
    expect(shop().contacts.map(({ phone }) => phone)).toEqual(["9700000001", "9700000002"]);
  });
});

describe("unpaid bills", () => {
  // Two equal rows without a bill number are two bills, so all 5 come in. The walk-in bill is
  // saved without opening a party, hence 2 new ones.
  it("open each new customer once but for walk-in buyers, and are not added a second time", () => {
    const { shop, bringIn, dues } = testShop({});
    const file = "Party,Bill no,Total,Paid\nराम,7,1000,400\nराम,,50,\nराम,,50,\nश्याम,7,1000,\nWalk-in,8,90,";
    expect(bringIn("bills", file)).toMatchObject({ added: 5, updated: 0, newParties: 2 });
    // The last sale in the store is the first row of the file. What was paid before becomes a
    // payment, so 600 of the 1000 is still due.
    expect(shop().sales.at(-1)).toMatchObject({
      note: "Old bill 7",
      mode: "credit",
      date: "2026-12-26",
      payments: [{ amount: 400, note: "Paid before import" }],
    });
    // They were earned in the former books.
    expect(pnl({ ...shop(), expenses: [] }, () => true)).toMatchObject({ revenue: 0, profit: 0, bills: 0 });
    // Now all five are found in the books, also those without a number. राम owes 600 and twice 50,
    // not double that.
    expect(bringIn("bills", file)).toMatchObject({ count: 0, updated: 5, newParties: 0 });
    expect(dues()).toEqual([
      ["श्याम", 1000],
      ["राम", 700],
    ]);
  });

  // 4/5 can be read both ways. 25 cannot be a month, so its place settles the order for the whole
  // column, and where no date proves it the day comes first.
  it.each([
    ["3/25/2026", ["2026-04-05", "2026-03-25"]],
    ["25/3/2026", ["2026-05-04", "2026-03-25"]],
    ["6/7/2026", ["2026-05-04", "2026-07-06"]],
  ])("have the order of day and month that one date proves: %s", (date, dates) => {
    const { sales } = testShop({}).plan("bills", `Party,Date,Amount\nOm,4/5/2026,50\nSri,${date},90`).batch;
    expect(sales.map((sale) => sale.date)).toEqual(dates);
  });

  // Bill 7 is known by its number, although the file now says 3000. The 5000 stays in the books
  // and bill 8 adds 100.
  it("that come again in a list without dates, partly paid meanwhile, are not owed twice", () => {
    const sale = { customer: "Ram", mode: "credit", date: "2026-11-01", note: "Old bill 7", amount: 5000 };
    const { bringIn, dues } = testShop({ contacts: [aParty({ name: "Ram" })], sales: [aSale(sale)] });
    expect(bringIn("bills", "Party,Bill no,Amount\nRam,7,3000\nRam,8,100")).toMatchObject({ added: 1, updated: 1 });
    expect(dues()).toEqual([["Ram", 5100]]);
  });

  // The number is compared without leading zeros on both sides, and the date after reading, as it
  // is written in another way too.
  it("whose numbers come back from Excel without their zeros are not owed twice", () => {
    const { bringIn, dues } = testShop({});
    bringIn("bills", "Party,Bill no,Date,Amount\nRam,0007,2026-11-01,1000");
    expect(bringIn("bills", "Party,Bill no,Date,Amount\nRam,7,01-11-2026,1000")).toMatchObject({
      added: 0,
      updated: 1,
    });
    expect(dues()).toEqual([["Ram", 1000]]);
  });

  // The names are too different to match, so the 300 can reach this khata by the phone alone.
  it.each(["8362251190", "08362251190", "0836-2251190"])("know a landline that is here as %s", (phone) => {
    const { bringIn, dues } = testShop({ contacts: [aParty({ name: "Sri Traders", phone })] });
    bringIn("bills", "Party,Mobile,Amount\nShri Trdrs,0836-2251190,300");
    expect(dues()).toEqual([["Sri Traders", 300]]);
  });

  // In the first case the phone cell is empty and the name decides, in the second the phone wins
  // over the name. In the third the khata has another phone, so it is taken for someone else and a
  // new one is opened.
  it.each([
    ["another spelling", "SRI-TRADERS.,", [["Sri Traders", 300]]],
    ["another name and the same phone", "Shri Trdrs,9800000147", [["Sri Traders", 300]]],
    [
      "the same name and another phone",
      "sri traders,9800000999",
      [
        ["sri traders", 300],
        ["Sri Traders", 0],
      ],
    ],
  ])("land in exactly one khata with %s", (_, party, expected) => {
    const { bringIn, dues } = testShop({ contacts: [aParty({ name: "Sri Traders", phone: "9800000147" })] });
    bringIn("bills", `Party,Mobile,Amount\n${party},300`);
    expect(dues()).toEqual(expected);
  });
});
