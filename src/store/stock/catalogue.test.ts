import { describe, expect, it } from "vitest";
import { createCatalogueLookup } from "./catalogue";

type Answer = number | object;

/** A network on which each service gives its answer; a number is a refusal. */
function aNetwork(food: Answer, beauty: Answer = 404) {
  const asked: string[] = [];
  const request = async (url: string) => {
    asked.push(url);
    const answer = url.includes("foodfacts") ? food : beauty;
    return typeof answer === "number" ? new Response("", { status: answer }) : Response.json(answer);
  };
  return { asked, ...createCatalogueLookup({ request }) };
}

const named = (name: string, code: string, brands = "") => ({ code, product_name: name, brands });

describe("a barcode", () => {
  it("is asked for as its digits, and the food catalogue goes first", async () => {
    const product = {
      code: " 8901063010031 ",
      product_name: "Gluco Biscuit",
      brands: "Khasta, Other",
      quantity: "75 g",
      image_front_url: "http://pictures.example/1.jpg",
      image_url: "HTTPS://pictures.example/2.jpg",
    };
    const { lookupBarcode, asked } = aNetwork({ status: 1, product }, { status: 1, product: named("Soap", "1") });
    expect(await lookupBarcode("890-1063-010031")).toEqual({
      barcode: "8901063010031",
      name: "Gluco Biscuit",
      brand: "Khasta",
      quantity: "75 g",
      image: "HTTPS://pictures.example/2.jpg",
      source: "food",
      sourceLabel: "Food",
    });
    expect(asked).toHaveLength(2);
    expect(asked[0]).toContain("/api/v2/product/8901063010031.json?fields=code,product_name,");
  });

  it("with 7 digits is not asked for, and a busy catalogue is asked twice", async () => {
    const { lookupBarcode, asked } = aNetwork(503, { status: 0 });
    expect(await lookupBarcode("8901063")).toBeUndefined();
    expect(asked).toHaveLength(0);
    expect(await lookupBarcode("89010630")).toBeUndefined();
    expect(asked.filter((url) => url.includes("foodfacts"))).toHaveLength(2);
    expect(asked).toHaveLength(3);
  });
});

describe("a name", () => {
  it("finds the likeliest products first, each once", async () => {
    const products = [
      named("Salty Sticks", "101"),
      named("Sea salt", "102"),
      named("Basalt tea", "103"),
      named("Pepper", "104", "Saltworks"),
      named("Pepper", "105", "Other"),
      named("Rock salt", "890106"),
      named("", "107"),
    ];
    const { searchProducts } = aNetwork({ products }, { products: [named("Salt", "108"), named("Salt again", "101")] });
    const found = await searchProducts(" SALT ", 5);
    expect(found.map(({ barcode }) => barcode)).toEqual(["108", "890106", "101", "102", "103"]);
  });

  it("of two words is looked for whole and by its first word; one letter is not", async () => {
    const { searchProducts, asked } = aNetwork({ products: null }, 500);
    expect(await searchProducts("s")).toEqual([]);
    expect(asked).toHaveLength(0);
    expect(await searchProducts("rock (salt")).toEqual([]);
    expect(new Set(asked.map((url) => new URL(url).searchParams.get("search_terms")))).toEqual(
      new Set(["rock (salt", "rock"]),
    );
  });
});
