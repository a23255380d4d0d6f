import { expect, it } from "vitest";
import { inr } from "@/base/money";
import { EMPTY_BUSINESS } from "@/store/records/business";
import { useBiz } from "@/store/useBiz";
import { dice } from "@/test/dice";
import { draw } from "@/test/draw";
import { GOODS, products, sellingPrice } from "@/test/randomHand/goods";
import { button, find, labelled, play, press, scan, select, type Step, typeFigure, type } from "@/test/randomHand/hand";
import { NewSaleSheet, NEW_BUYER } from "./NewSaleSheet";

interface Line {
  /** None for what is typed by hand, with a price of its own. */
  item?: number;
  qty: number;
  price: number;
}

it.each([1, 2])(
  "comes to the price of the goods after every step of a random hand at the counter: %i",
  async (seed) => {
    useBiz.setState({ business: { ...EMPTY_BUSINESS, gstin: "27AAAPN0000A1ZU" }, products, contacts: [], sales: [] });
    draw(<NewSaleSheet start={NEW_BUYER} sellsGoods onClose={() => {}} onReceipt={() => {}} />);
    const roll = dice(seed).below;
    const lines: Line[] = [];
    const row = (place: number) => [...document.querySelectorAll("dialog .rows > li")][place];
    const add = (item: number) => {
      const known = lines.find((line) => line.item === item);
      if (known) known.qty += 1;
      else lines.push({ item, qty: 1, price: 0 });
    };
    const steps: Step<Line>[] = [
      [
        "picks an item",
        () => {
          const item = roll(3);
          select(find('[aria-label="Add product"]'), GOODS[item].name);
          add(item);
        },
      ],
      [
        "scans an item into the customer's name",
        () => {
          const item = roll(3);
          labelled("Customer").focus();
          scan(GOODS[item].code);
          add(item);
        },
      ],
      [
        "scans an item into a quantity",
        (place) => {
          const item = roll(3);
          find<HTMLElement>('[aria-label^="Quantity"]', row(place)).focus();
          scan(GOODS[item].code);
          add(item);
        },
      ],
      [
        "types a line by hand",
        () => {
          press(button("Manual"));
          const price = 1 + roll(500);
          type(find('[aria-label="Item name"]', row(lines.length)), "Tea");
          typeFigure(find('[aria-label="Price"]', row(lines.length)), price);
          lines.push({ qty: 1, price });
        },
      ],
      [
        "types a quantity",
        (place, line) => {
          line.qty = 1 + roll(15);
          typeFigure(find('[aria-label^="Quantity"]', row(place)), line.qty);
        },
      ],
      [
        "takes one more",
        (place, line) => {
          line.qty += 1;
          press(find('[aria-label="Increase"]', row(place)));
        },
      ],
      [
        "takes one less, but no line away",
        (place, line) => {
          line.qty = Math.max(1, line.qty - 1);
          press(find('[aria-label="Decrease"]', row(place)));
        },
      ],
      [
        "removes a line",
        (place) => {
          press(find('[aria-label="Remove line"]', row(place)));
          lines.splice(place, 1);
        },
      ],
    ];
    await play({
      roll,
      steps,
      lines,
      check(story) {
        const total = lines.reduce((sum, { item, qty, price }) => {
          return sum + qty * (item === undefined ? price : sellingPrice(item, qty));
        }, 0);
        expect(find(".form-foot .money-lg").textContent, story).toBe(inr(total));
      },
    });
  },
);
