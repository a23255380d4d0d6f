import { describe, expect, it } from "vitest";
import { dotted } from "@/base/dotted";
import { aParty, aProduct, aSale } from "@/test/builders";
import type { ImportKind } from "./columns/fields";
import { testShop } from "./testShop";

/** What is asked about a list, but for its first record. */
const asked = (kind: ImportKind, file: string, records = {}) =>
  testShop(records)
    .plan(kind, file)
    .open.map(({ text, options }) => [text, ...options.map(({ label }) => label)]);

describe("rows that may be sums or titles", () => {
  it.each<[string, ImportKind, string, string]>([
    [
      "a last row that is the sum",
      "parties",
      "Name,Balance\nRaju,450\nSalim,200\nMarket,650",
      "Leave out “Market” ₹650",
    ],
    [
      "a first row that is the sum",
      "parties",
      "Name,Due\nPune Line,9540\nSri,6500\nKesar,3040",
      "Leave out “Pune Line” ₹9,540",
    ],
    [
      "sums of groups",
      "items",
      "Item,Qty\nSoap,150\nLux,100\nDove,50\nOil,30\nSoya,10\nPalm,20",
      "Leave out “Soap” 150, “Oil” 30",
    ],
    ["a name with “total”", "parties", "Name,Balance\nRaju,450\nTotal Gas,200", "Leave out “Total Gas” ₹200"],
    ["a name alone", "items", "Item,Rate\nSOAPS,\nLux,30\nDove,50\nPears,60", "Leave out “SOAPS”"],
    [
      "a total with the number of customers below their phones",
      "parties",
      "Name,Phone,Due\nRaju,,500\nOm,9222222222,70\nTotal Customers,2,570",
      "Leave out “Total Customers” ₹570",
    ],
    [
      "a total below the numbers that is not quite the sum",
      "bills",
      "Bill No,Date,Balance\nOm\n7,1-4-2026,900\n8,2-4-2026,500\nOm Total,,1450",
      "Leave out “Om Total” ₹1,450",
    ],
    [
      "a party with “total” above its bills",
      "bills",
      "Party,Bill no,Due\nRaju,,\n,1,500\nTotal Gas,,\n,2,300",
      "Leave out “Total Gas” ₹300",
    ],
  ])("are asked about with their amounts: %s", (_, kind, file, leave) => {
    expect(asked(kind, file)[0].slice(0, 2)).toEqual(["Do these belong to the list?", leave]);
    const { lines } = testShop({}).plan(kind, file, ["Leave out"]);
    expect(lines.every(({ name }) => !leave.includes(`“${name}”`))).toBe(true);
  });

  it.each<[ImportKind, string, number]>([
    ["parties", "Name,Balance\nRaju,450\nSalim,200\nG.Total,650", 2],
    ["parties", "Name,Balance\nRaju,450\nSalim,200\nKul baki,650", 2],
    ["parties", "Name,Balance\nRaju,450\nSalim,200\nTotal (कुल),600", 2],
    ["parties", "Name,Balance\nRaju,450\nSalim,200\nजो\u095c,600", 2],
    ["parties", "Name,Phone,Balance\nRaju,,450\nSalim,,200\nकुल बकाया राशि,2,600", 2],
    ["parties", "Name,Phone,Balance\nRaju,,450\nSalim,,200\nकुल ग्राहक,2,650", 2],
    ["items", "सामान,HSN,स्टॉक\nअंगूठी,7113,2\nहार,7113,1\nकंगन,7113,1\nपायल,7113,2\nकुल माल,,4", 4],
    ["parties", "Name,Balance\nRaju,450\nSalim,200\nKamal,90\n,740", 3],
    ["bills", "Party,Bill no,Due\nAmar,1,500\nAmar,2,200\nHotel Amar Total,,700\nBlue,3,90\nBlue Total,,90", 3],
    ["items", "Item,Qty,Cost,MRP,Value\nSoap,150,30,35,4500\nLux,100,30,35,3000\nDove,50,30,35,1500\nTotal,,,,4500", 2],
    ["parties", "Name,Balance\nLine 1,650\nRaju,450\nSalim,200\nLine 2,90\nKamal,90\nTotal,740", 3],
  ])("are left out unasked where the file calls them so, or it comes out: %s, %s", (kind, file, count) => {
    expect([asked(kind, file), testShop({}).plan(kind, file).lines.length]).toEqual([[], count]);
  });

  it.each(["31-12-2026,,,800", ",2,,800"])("are asked about below a register with a date or a number: %s", (total) => {
    const file = `Date,Bill no,Party,Due\n1-12-2026,1,Om,300\n2-12-2026,2,Ram,500\n${total}`;
    expect(asked("bills", file)[0].slice(0, 2)).toEqual(["Do these belong to the list?", "Leave out “Ram” ₹800"]);
    const { bringIn, dues } = testShop({});
    bringIn("bills", file, ["Leave out"]);
    expect(dues()).toEqual([["Ram", 500], ["Om", 300]]); // prettier-ignore
  });

  it("are no customers with a phone, be they by chance the sum of their neighbours, or called “Total”", () => {
    expect(asked("parties", "Name,Phone,Due\nRaju,9111111111,500\nOm,9222222222,300\nSri,9333333333,200")).toEqual([]);
    expect(asked("parties", "Name,Phone,Due\nRaju,,500\nTotal Gas,9222222222,300")).toEqual([]);
    const namesIn = (kind: ImportKind, file: string) =>
      testShop({})
        .plan(kind, file)
        .lines.map(({ name }) => name);
    expect(namesIn("parties", "Name,Phone,Due\nRaju,,500\nOm,,300\nTotal Gas,9222222222,800")).toContain("Total Gas");
    expect(namesIn("items", "Item,HSN,Qty\nVim,3402,5\nLux,3401,3\nColgate Total,3306,8")).toContain("Colgate Total");
    // The total of a party may repeat its phone.
    const parts =
      "Sri,9111111111,1,500\nSri,9111111111,2,250\nSri Total,9111111111,,750\nOm,9222222222,3,100\nOm Total,9222222222,,100";
    expect(new Set(namesIn("bills", `Party,Phone,Bill No,Amount\n${parts}`))).toEqual(new Set(["Sri", "Om"]));
  });

  it("takes no name for a total that only holds the letters of one", () => {
    const file = "नाम,बकाया\nयोगेश किराना,500\nकुलदीप,300\nनकुल,200\nराम उद्योग,90\nकुल योग,1090";
    expect(asked("parties", file)).toEqual([]);
    const { lines } = testShop({}).plan("parties", file);
    expect(lines.map(({ name }) => name)).toEqual(["योगेश किराना", "कुलदीप", "नकुल", "राम उद्योग"]);
  });

  it("are asked about apart from names that only hold the word", () => {
    const file = "Name,Balance\nRAJWADA,5700\nAgarwal,5000\nMaa,700\nPALASIA,300\nTotal Gas,100\nSai,200\nKamal,";
    expect(asked("parties", file).map(([, leave]) => leave)).toEqual([
      "Leave out “Total Gas” ₹100",
      "Leave out “RAJWADA” ₹5,700, “PALASIA” ₹300",
      "Leave out “Kamal”",
    ]);
  });

  it("are asked about one by one where only some of them belong", () => {
    const { open, lines } = testShop({}).plan("parties", "Name,Balance\nRaju,450\nTotal Gas,200\nMhow total,700", [
      "Only some",
      "Leave out “Mhow total”",
    ]);
    expect(open.map(({ options }) => options[0].label)).toEqual(["Leave out “Total Gas” ₹200"]);
    expect(lines.map(({ name }) => name)).toEqual(["Raju", "Total Gas"]);
  });

  it.each([
    ["Name,Amount\nRaju,450\nSalim,200\n\nDENA\nName,Amount\nMills,900\nSethi,50", ["Leave out “DENA”"]],
    [
      "Name,Amount\nLENA\nRaju,450\nSalim,200\nDENA\nMills,900\nSethi,50",
      ["Leave out “LENA”, “DENA”", "The same, and the 2 rows below “LENA”"],
    ],
  ])("are left out alone or with the rows of another list below them: %s", (file, options) => {
    const withRows = "The same, and the 2 rows below “DENA”";
    const last = ["Import them as customers", "Only some of them"].slice(0, options.length);
    expect(asked("parties", file)).toEqual([["Do these belong to the list?", ...options, withRows, ...last]]);
    const namesAfter = (pick: string) => {
      const { lines } = testShop({}).plan("parties", file, [pick]);
      return lines.map(({ name }) => name);
    };
    expect(namesAfter(withRows)).toEqual(["Raju", "Salim"]);
    expect(namesAfter("Leave out")).toEqual(["Raju", "Salim", "Mills", "Sethi"]);
  });

  it("a total that the rows do not make is named", () => {
    expect(testShop({}).plan("parties", "Name,Balance\nRaju,450\nSalim,200\nTotal,900").losses).toEqual([
      "The file's own total is ₹900, but its rows come to ₹650.",
    ]);
  });
});

describe("rows of several kinds", () => {
  it.each<[ImportKind, string, string[], string[], string]>([
    [
      "parties",
      "Name,Amount,Type\nRaju,450,Due\nSalim,200,Advance\nPinky,1300,due",
      ["Due: 2 rows, ₹1,750", "Advance: 1 row, ₹200"],
      ["Due"],
      "Raju, Pinky",
    ],
    [
      "bills",
      "Party,Bill no,Total,Status\nAmar,1,500,Paid\nBlue,2,300,\nSri,3,90,Part paid",
      ["Paid: 1 row, ₹500", "All others: 1 row, ₹300", "Part paid: 1 row, ₹90"],
      ["All others", "Part paid"],
      "Blue, Sri",
    ],
    [
      "bills",
      "Party,Bill no,Total,Remarks\nAmar,1,500,Paid\nBlue,2,300,cheque on Monday\nSri,3,90,\nOm,4,60,old",
      ["Paid: 1 row, ₹500", "All others: 3 rows, ₹450"],
      ["All others"],
      "Blue, Sri, Om",
    ],
    ["parties", "Name,Balance,D/C\nRaju,450,D\nSalim,200,C", ["D: 1 row, ₹450", "C: 1 row, ₹200"], ["D: "], "Raju"],
    [
      "parties",
      "Name,Type,Due\nRaju,Customer,450\nMills,Supplier,",
      ["Customer: 1 row, ₹450", "Supplier: 1 row, ₹0"],
      ["Customer"],
      "Raju",
    ],
    [
      "parties",
      "Name,Due\nRaju,450\nSuppliers,\nMills,900",
      ["All others: 1 row, ₹450", "Suppliers: 1 row, ₹900"],
      ["All others"],
      "Raju",
    ],
  ])("come in as they are ticked: %s, %s", (kind, file, options, ticked, names) => {
    expect(asked(kind, file)).toEqual([["Which rows come in?", ...options]]);
    const { lines } = testShop({}).plan(kind, file, ticked);
    expect(lines.map(({ name }) => name).join(", ")).toBe(names);
  });

  it.each([
    ["You Gave", "You Got"],
    ["Get", "Give"],
    ["Collect", "Pay"],
    ["Receive", "Pay"],
  ])("are those to %s and those to %s", (due, advance) => {
    const file = `Name,Amount,Type\nRaju,450,${due}\nSalim,200,${advance}`;
    const options = [`${due}: 1 row, ₹450`, `${advance}: 1 row, ₹200`];
    expect(asked("parties", file)).toEqual([["Which rows come in?", ...options]]);
  });

  it.each<[ImportKind, string]>([
    ["parties", "Name,Balance,Side\nRaju,450,Dr\nSalim,200,Cr"],
    ["parties", "Name,Opening,Side,Closing,Side\nRaju,10,Cr,450,Dr\nSalim,20,Dr,200,Cr"],
    ["bills", "Party,Bill no,Total,Balance,Status\nAmar,1,500,0,Paid\nBlue,2,300,90,Partial\nSri,3,90,90,Unpaid"],
    ["parties", "Name,Due,Terms\nRaju,450,Credit\nSalim,,Cash"],
    ["parties", "Name,Due,Grade\nRaju,450,A\nSalim,200,C\nOm,90,D\nSri,30,E\nPinky,70,F"],
  ])("are not asked about where nothing would count twice: %s, %s", (kind, file) => {
    expect(asked(kind, file)).toEqual([]);
  });
});

describe("one name in several rows", () => {
  const PAINT = "Item,Size,Stock,Rate\nPaint,1 L,5,320\nPaint,4 L,3,1210\nBrush,,9,40";
  it.each([
    ["Add up the stock", "Paint: 8 at 1210, Brush: 9 at 40"],
    ["Only the last row", "Paint: 3 at 1210, Brush: 9 at 40"],
    ["They are different", "Paint 1 L: 5 at 320, Paint 4 L: 3 at 1210, Brush: 9 at 40"],
  ])("may be one item or several: %s", (pick, expected) => {
    const { bringIn, shop, plan } = testShop({});
    expect(plan("items", PAINT).open[0].text).toBe("In several rows: “Paint”");
    for (let turn = 0; turn < 2; turn++) {
      bringIn("items", PAINT, [pick, "The stock in the file"]);
      const items = shop().products.map(({ name, stock, price }) => `${name}: ${stock} at ${price}`);
      expect(items.join(", ")).toBe(expected);
    }
    // Those that were told apart are known by their new names.
    if (pick.startsWith("They")) expect(plan("items", PAINT).open).toEqual([]);
  });

  it.each([
    ["Brand,Item,Rate\nParle,Biscuit,17\nBritannia,Biscuit,21", ["Biscuit Parle", "Biscuit Britannia"]],
    [
      "Item,Shade,Pack,Rate\nPaint,Red,1 L,320\nPaint,Red,4 L,990\nPaint,Blue,1 L,330",
      ["Paint Red 1 L", "Paint Red 4 L", "Paint Blue 1 L"],
    ],
    ["Item,MRP,Rate\nParle-G,5,4.4\nParle-G,10,8.9", ["Parle-G 5", "Parle-G 10"]],
    ["Item,Size,Rate,Qty\nT-Shirt,S,299,10\nT-Shirt,M,299,20\nCap,,149,30", ["T-Shirt S", "T-Shirt M", "Cap"]],
  ])("gets behind it what tells the items apart: %s", (file, names) => {
    const { lines } = testShop({}).plan("items", file, ["They are different"]);
    expect(lines.map(({ name }) => name)).toEqual(names);
  });

  it("may be one customer or several", () => {
    const file = "Name,Town,Due\nRamesh,Mhow,500\nRamesh,Rau,300\nOm,Rau,90";
    expect(asked("parties", file)).toEqual([
      [
        "In several rows: “Ramesh”",
        "Add up the dues: “Ramesh” ₹800",
        "Only the first row counts: “Ramesh” ₹500",
        "Only the last row counts: “Ramesh” ₹300",
        "They are different: “Ramesh Mhow”, “Ramesh Rau”",
      ],
    ]);
    const { bringIn, dues } = testShop({});
    bringIn("parties", file, ["They are different"]);
    expect(dues()).toEqual([["Om", 90], ["Ramesh Rau", 300], ["Ramesh Mhow", 500]]); // prettier-ignore
  });
});

describe("another name with the code or the phone of a known record", () => {
  const products = [aProduct({ name: "Toor Dal", sku: "7", price: 100 })];
  const contacts = [aParty({ name: "Sri Traders", phone: "9800000147" })];

  it("may be the same one or another", () => {
    const file = "Item,Code,Rate\nSalt,7,20";
    expect(asked("items", file, { products })[0]).toEqual([
      "The same code, but another name",
      "“Salt” is “Toor Dal”",
      "They are not the same",
    ]);
    const { bringIn, shop } = testShop({ products });
    bringIn("items", file, ["They are not"]);
    expect(shop().products.map(({ name, price }) => `${name} ${price}`)).toEqual(["Toor Dal 100", "Salt 20"]);
  });

  it("keeps its name in the khata, or is opened without the phone", () => {
    const file = "Name,Mobile,Due\nShri Trdrs,9800000147,500";
    const duesAfter = (pick: string) => {
      const { bringIn, dues } = testShop({ contacts });
      bringIn("parties", file, [pick]);
      return dues();
    };
    expect(duesAfter("“Shri Trdrs” is")).toEqual([["Sri Traders", 500]]);
    expect(duesAfter("They are not")).toEqual([["Shri Trdrs", 500], ["Sri Traders", 0]]); // prettier-ignore
  });

  it("is asked about for a bill, too, though another customer with that phone is called so", () => {
    const brothers = ["Ram", "Sham"].map((name) => aParty({ name, phone: "9800000147" }));
    const [question] = asked("bills", "Party,Mobile,Amount\nSham,9800000147,300", { contacts: brothers });
    expect(question).toEqual(["The same phone, but another name", "“Sham” is “Ram”", "They are not the same"]);
  });
});

it("a due of a name that two have here goes to the one whom the user picks, or to another one", () => {
  const contacts = ["9800000001", "9800000002"].map((phone) => aParty({ id: phone, name: "Ramesh", phone }));
  const file = "Name,Town,Due\nRamesh,Mhow,500\nRamesh,Rau,90";
  expect(asked("parties", file, { contacts })).toEqual(
    [
      ["row 2", "Mhow", "₹500"],
      ["row 3", "Rau", "₹90"],
    ].map((row) => [
      `Who is this? “Ramesh”, ${dotted(row)}`,
      ...contacts.map(({ name, phone }) => dotted([name, phone, "owes ₹0"])),
      "Another one",
    ]),
  );
  const duesAfter = (rows: string, pick: string) => {
    const { bringIn, dues } = testShop({ contacts });
    bringIn("parties", `Name,Mobile,Due\n${rows}`, [pick]);
    return dues().map(([, due]) => due);
  };
  expect(duesAfter("Ramesh,,500", dotted(["Ramesh", "9800000002"]))).toEqual([0, 500]);
  expect(duesAfter("Ramesh,,500", "Another one")).toEqual([500, 0, 0]);
  expect(duesAfter("Ramesh,,500\nRamesh,9800000001,90", "nobody")).toEqual([90, 500]);
  expect(
    asked("parties", file, { contacts: contacts.map((one, at) => ({ ...one, address: ["Rau", "Mhow"][at] })) }),
  ).toEqual([]);
});

it("staff do not see in a question what a supplier is owed", () => {
  const suppliers = ["a", "b"].map((id) => ({ id, name: "Jain", openingBalance: 700 }));
  const seen = (seesCosts: boolean) =>
    JSON.stringify(testShop({ suppliers }, { seesCosts }).plan("suppliers", "Name,City\nJain,Kota").questions);
  expect([seen(true).includes("700"), seen(false).includes("700")]).toEqual([true, false]);
});

describe("GST in the prices", () => {
  const ghee = aProduct({ name: "Ghee", price: 480, gstRate: 5 });
  it("is asked about with what the buyer pays, at the rate of the known item", () => {
    expect(asked("items", "Item,Rate\nGhee,525", { products: [ghee] })).toEqual([
      [
        "Is GST already in these prices?",
        "No: Ghee ₹525 at the counter, ₹551.25 on an invoice",
        "Yes: Ghee ₹500 at the counter, ₹525 on an invoice",
      ],
    ]);
    const { plan } = testShop({ products: [ghee] });
    expect(plan("items", "Item,Rate\nGhee,525", ["Yes"]).batch.products.update).toMatchObject([
      { patch: { price: 500 } },
    ]);
  });

  it("is taken out at the rate of each item, else at 18%, and out of purchase prices only if the user says so", () => {
    const file = "Item,GST,Cost,Rate,MRP\nAata,0,90,100,110\nGhee,12,500,560,600\nSoap,,59,118,130";
    const prices = (pick: string) =>
      testShop({})
        .plan("items", file, [pick])
        .batch.products.add.map(({ price, cost, mrp }) => [price, cost, mrp]);
    expect(prices("Yes:")).toEqual([[100, 90, 110], [500, 500, 600], [100, 59, 130]]); // prettier-ignore
    expect(prices("Yes, and")).toEqual([[100, 90, 110], [500, 446.43, 600], [100, 50, 130]]); // prettier-ignore
  });

  it("follows a column that says it of each item, without a question", () => {
    const file = "Item,Sale price,Inclusive of tax\nLux,118,Y\nDove,50,N";
    expect(asked("items", file)).toEqual([]);
    expect(
      testShop({})
        .plan("items", file)
        .lines.map(({ summary }) => summary),
    ).toEqual(["₹100", "₹50"]);
  });

  it("does not matter for known prices, nor in a shop that bills without GST", () => {
    expect(asked("items", "Item,Rate\nGhee,480", { products: [ghee] })).toEqual([]);
    expect(asked("items", "Item,Rate\nGhee,525", { business: { gstStatus: "unregistered" } })).toEqual([]);
  });
});

describe("bills", () => {
  it("of a name that two customers have are asked about, and note whose they are", () => {
    const phones = ["9800000001", "9800000002"];
    const records = {
      contacts: phones.map((phone, at) => aParty({ id: `r${at}`, name: "Ramesh", phone })),
      sales: phones.map((custPhone, at) =>
        aSale({ customer: "Ramesh", custPhone, mode: "credit", amount: [900, 50][at] }),
      ),
    };
    const file = "Party,Bill no,Amount\nRamesh,7,500\nRamesh,8,200\nOm,9,90";
    expect(asked("bills", file, records)).toEqual([
      [
        "Whose bills are these? “Ramesh”, 2 bills, ₹700",
        expect.stringContaining("9800000001"),
        expect.stringMatching(/9800000002.*owes.*₹50/),
        "Another one",
      ],
    ]);
    const { bringIn, dues } = testShop(records);
    const second = asked("bills", file, records)[0][2];
    expect(bringIn("bills", file, [second]).batch.sales).toMatchObject([
      { custId: "r1" },
      { custId: "r1" },
      { customer: "Om" },
    ]);
    expect(dues()).toEqual([["Om", 90], ["Ramesh", 900], ["Ramesh", 750]]); // prettier-ignore

    const other = testShop(records);
    other.bringIn("bills", file, ["Another one"]);
    expect(other.dues()).toEqual([["Om", 90], ["Ramesh", 700], ["Ramesh", 900], ["Ramesh", 50]]); // prettier-ignore
  });

  it("with a running balance beside them owe their own amounts, and else what is left of them", () => {
    const owed = (rows: string) =>
      testShop({})
        .plan("bills", `Party,Bill no,Bill Amount,Balance\n${rows}`)
        .batch.sales.map(({ amount }) => amount);
    expect(owed("Amar,1,5000,5000\nAmar,2,3000,8000\nBlue,3,2600,2600")).toEqual([5000, 3000, 2600]);
    expect(owed("Amar,1,5000,1000\nAmar,2,3000,3000")).toEqual([1000, 3000]);
  });
});

it("the first record says who owes whom, and the answer turns all of them", () => {
  const { plan } = testShop({});
  const file = "Name,Balance\nSri Traders,-700\nOm,200";
  expect(plan("parties", file).reading?.options.map(({ label }) => label)).toEqual([
    "You owe Sri Traders ₹700",
    "Sri Traders owes you ₹700",
  ]);
  const { lines, losses } = plan("parties", file, ["Sri Traders owes you"]);
  expect(lines.map(({ name, summary }) => `${name} ${summary}`)).toEqual(["Sri Traders ₹700", "Om "]);
  expect(losses).toEqual(["Advance / credit balance left out: “Om”, ₹200."]);
  expect(plan("parties", "Name,Balance\nMills,900", ["You owe"]).losses).toEqual([
    "Advance / credit balance left out: “Mills”, ₹900.",
    "If you owe these to suppliers, choose Suppliers above.",
  ]);
});
