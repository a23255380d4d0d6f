import { expect, it } from "vitest";
import { changeById, dropById, sumOf } from "@/base/lists";
import { inOneGo } from "@/base/steps";
import type { BusinessDocument } from "@/store/records/document";
import { applyMove } from "@/store/stock/stockMoves";
import { aProduct } from "@/test/builders";
import { crossDevices, inOneOrder } from "@/test/crossingDevices";
import { type Dice, firstSeed } from "@/test/dice";
import { importedDocument, keepingAlike } from "../backup/file/importedDocument";
import type { Fields } from "./journalOps";

type Books = Pick<BusinessDocument, "products" | "godowns" | "billMoves" | "deletedRecords">;

const STORIES = 400;
const MORNING: Books = {
  products: ["rice", "dal"].map((id) => aProduct({ id, stock: 100, batchTrack: true, image: "bag.png" })),
  godowns: [{ id: "shop", name: "Shop" }],
  billMoves: [],
  deletedRecords: [],
};

it("loses no goods to a deletion that did not know of them, however three devices cross one another", () => {
  const first = firstSeed();
  for (let seed = first; seed < first + STORIES; seed++) {
    const moved = { rice: [100], dal: [100] } as Record<string, number[]>;
    const goneWith = new Set<string>();
    const { devices, inOrder } = crossDevices(seed, 14, MORNING, act);

    function act(books: Books, name: number, { pick, below }: Dice): Books {
      const { products } = books;
      const item = pick(products);
      if (!item) return books;
      const deed = pick(["move", "move", "move", "price", "picture", "delete", "delete"]);
      if (deed === "delete") {
        goneWith.add(`${item.id} ${item.stock}`);
        return { ...books, products: dropById(products, item.id) };
      }
      const delta = pick([-1, 1]) * (1 + below(9));
      if (deed === "move") moved[item.id].push(delta);
      const request = { delta, reason: `${name}`, batch: pick(["B1", undefined]), godown: pick(["shop", undefined]) };
      const patch = { move: applyMove(item, request), price: { price: name }, picture: { image: `${name}.png` } }[deed];
      return { ...books, products: changeById(products, item.id, (product) => ({ ...product, ...patch })) };
    }

    const expected = inOneOrder(inOrder);
    for (const { books } of devices) expect(inOneOrder(books), `SEED=${seed}`).toEqual(expected);
    for (const [id, moves] of Object.entries(moved)) {
      const stock = sumOf(moves, (each) => each);
      const item = inOrder.products.find((product) => product.id === id);
      if (item) expect(item.stock, `SEED=${seed}`).toBe(stock);
      else expect([...goneWith], `SEED=${seed}`).toContain(`${id} ${stock}`);
    }
  }
});

/** The items as a backup file has them. */
function restored(books: Books, file: string): Books {
  const open = { ...books, business: {} } as unknown as BusinessDocument;
  const imported = importedDocument(inOneGo(keepingAlike(JSON.parse(file) as Fields, open)), open);
  const { products, godowns, billMoves, deletedRecords } = imported;
  return { products, godowns, billMoves, deletedRecords };
}

it("ends with the same stock everywhere, whatever backup files are restored around deletions", () => {
  const stockIn = ({ products }: Books) => inOneOrder(products.map(({ id, stock }) => ({ id, stock })));
  const first = firstSeed();
  for (let seed = first; seed < first + STORIES; seed++) {
    const files = [JSON.stringify(MORNING)];
    const { devices, inOrder } = crossDevices(seed, 14, MORNING, (books, name, roll) => {
      if (roll.oneIn(5)) return restored(books, roll.pick(files));
      if (roll.oneIn(5)) files.push(JSON.stringify(books));
      const { products } = books;
      const item = roll.pick(products);
      if (!item) return books;
      if (roll.oneIn(3)) return { ...books, products: dropById(products, item.id) };
      const moved = applyMove(item, { delta: roll.pick([-1, 1]) * (1 + roll.below(9)), reason: `${name}` });
      return { ...books, products: changeById(products, item.id, (product) => ({ ...product, ...moved })) };
    });
    for (const { books } of devices) expect(stockIn(books), `SEED=${seed}`).toEqual(stockIn(inOrder));
  }
});
