import { expect, it } from "vitest";
import { changeById, dropById, sumOf } from "@/base/lists";
import type { BusinessDocument } from "@/store/records/document";
import { applyMove } from "@/store/stock/stockMoves";
import { aProduct } from "@/test/builders";
import { crossDevices, inOneOrder } from "@/test/crossingDevices";
import { type Dice, firstSeed } from "@/test/dice";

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
