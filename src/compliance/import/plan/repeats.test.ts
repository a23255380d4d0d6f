import { describe, expect, it } from "vitest";
import { aProduct } from "@/test/builders";
import { testShop } from "../testShop";

const PIPES = "Item,Size,Godown,Qty\nPipe,1 inch,Main,50\nPipe,1 inch,Shop,5\nPipe,2 inch,Main,20\nPipe,2 inch,Shop,2";
const PAINT = "Item,Size,Stock\nPaint,1 L,5\nPaint,4 L,3\nBrush,,9";

describe("items of one name", () => {
  it("may differ by one column only: what is alike even so is asked about again", () => {
    const { bringIn, shop, plan } = testShop({});
    expect(
      plan("items", PIPES)
        .open[0].options.slice(2)
        .map(({ label }) => label),
    ).toEqual([
      "They are different: “Pipe 1 inch Main”, “Pipe 1 inch Shop” and 2 more",
      "They are different: “Pipe 1 inch”, “Pipe 2 inch”",
      "They are different: “Pipe Main”, “Pipe Shop”",
    ]);
    bringIn("items", PIPES, ["They are different: “Pipe 1 inch”, ", "Add up the stock: “Pipe 1 inch”"]);
    expect(shop().products.map(({ name, stock }) => [name, stock])).toEqual([
      ["Pipe 1 inch", 55],
      ["Pipe 2 inch", 22],
    ]);
  });

  it("have the stock of the last row that tells one, and the answer says so", () => {
    const file = "Item,Cost,Qty\nPen,8,5\nPen,9,4\nPen,10,";
    const { questions, batch } = testShop({}).plan("items", file, ["Only the last row"]);
    expect(questions[0].options[1].label).toBe("Only the last row counts: “Pen” 4");
    expect(batch.products.add).toMatchObject([{ stock: 4 }]);
  });

  it("are told apart by sizes that are numbers, and not by those of the rows", () => {
    const file = "No,Item,Waist,Qty\n1,Jeans,30,4\n2,Jeans,32,6\n3,Belt,,9";
    const { lines } = testShop({}).plan("items", file, ["They are different"]);
    expect(lines.map(({ name }) => name)).toEqual(["Jeans 30", "Jeans 32", "Belt"]);
  });

  it("are known whichever column told them apart first", () => {
    const file = "Item,Shade,Pack,Rate\nPaint,Red,1 L,320\nPaint,Red,4 L,990\nPaint,Blue,1 L,330";
    const { bringIn, shop, plan } = testShop({});
    bringIn("items", file, ["They are different: “Paint 1 L”", "They are different: “Paint 1 L Red”"]);
    expect(shop().products.map(({ name }) => name)).toEqual(["Paint 1 L Red", "Paint 4 L", "Paint 1 L Blue"]);
    expect(plan("items", file).open).toEqual([]);
  });

  it("are known by what told them apart, also one that stands alone in a later list", () => {
    const { bringIn, shop } = testShop({});
    bringIn("items", PAINT, ["They are different"]);
    bringIn("items", "Item,Size,Stock\nPaint,4 L,2\nBrush,,9", ["The stock in the file"]);
    expect(shop().products.map(({ name, stock }) => `${name}: ${stock}`)).toEqual([
      "Paint 1 L: 5",
      "Paint 4 L: 2",
      "Brush: 9",
    ]);
  });

  it("leave the one that they were until now in the app, and say so before", () => {
    const { plan } = testShop({ products: [aProduct({ name: "Paint", stock: 8 })] });
    expect(plan("items", PAINT).open[0].options.at(-1)!.label).toBe(
      "They are different: “Paint 1 L”, “Paint 4 L”, beside “Paint” in the app",
    );
  });

  it("have no sum in two units, but also where a row has none", () => {
    const { bringIn, shop } = testShop({});
    const file = "Item,Unit,Rate,Stock\nSugar,kg,42,120\nSugar,tin,,4\nRice,,50,3\nRice,kg,50,2";
    expect(bringIn("items", file, ["Add up"]).losses).toEqual([
      "Counted in tin here, prices and stock in kg left out: “Sugar”.",
      "No price: “Sugar”.",
    ]);
    expect(shop().products.map(({ name, stock, price }) => [name, stock, price])).toEqual([
      ["Sugar", 4, 0],
      ["Rice", 5, 50],
    ]);
  });

  it("are not taken for a longer name if one is called just so", () => {
    const products = ["Lux", "Lux Soap"].map((name) => aProduct({ id: name, name, category: "Soap", price: 30 }));
    const { lines } = testShop({ products }).plan("items", "Item,Category,Rate\nLux,Soap,31\nLux Soap,Soap,36");
    expect(lines.map(({ name, summary }) => [name, summary])).toEqual([
      ["Lux", "₹31"],
      ["Lux Soap", "₹36"],
    ]);
  });

  it("are named where the list does not tell which of them it means", () => {
    const products = [10, 20].map((mrp) => aProduct({ id: `lays${mrp}`, name: "Lays", mrp, price: mrp }));
    const lossesOf = (file: string) => testShop({ products }).plan("items", file).losses;
    expect(lossesOf("Item,Rate\nLays,9")).toEqual(["Several have this name here, taken for the one at ₹10: “Lays”."]);
    expect(lossesOf("Item,MRP,Rate\nLays,20,18")).toEqual([]);
    expect(lossesOf("Item,Rate\nLays,9\nLays,18")).toEqual([]);
  });

  it("keep their names beside a new one that has another code", () => {
    const { bringIn, shop } = testShop({ products: [aProduct({ name: "Kurti 1021", sku: "1021" })] });
    bringIn("items", "Code,Item,Rate\n1021,Kurti,320\n1022,Kurti,350", ["“Kurti” is “Kurti 1021”"]);
    expect(shop().products.map(({ name }) => name)).toEqual(["Kurti 1021", "Kurti"]);
  });
});
