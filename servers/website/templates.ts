import { Hono } from "hono";
import { type BusinessTemplate, TEMPLATES } from "../../src/store/profile/templates.ts";
import { notFound } from "../api/http/refusal.ts";

/** A trade that the program does not bring along. */
const BAKERY: BusinessTemplate = {
  id: "bakery",
  name: "Bakery",
  tagline: "Cake orders, the day's baking and what is left at night.",
  forTypes: ["Bakery", "Sweet Shop"],
  labels: { items: "Bakes", addItem: "Add bake", stock: "On the shelf" },
  modules: ["sales", "orders", "stock", "expenses"],
  features: ["Orders with their day of delivery", "Stock that follows every bill"],
};

/** The templates of the business types, each as "<id>.json". */
export const templateRoutes = () =>
  new Hono().get("/:file", (c) => {
    const template = [...TEMPLATES, BAKERY].find(({ id }) => `${id}.json` === c.req.param("file"));
    if (!template) throw notFound();
    return c.json(template);
  });
