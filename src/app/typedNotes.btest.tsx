import type { ComponentType } from "react";
import { MemoryRouter } from "react-router";
import { expect, it } from "vitest";
import { page } from "vitest/browser";
import { ProjectList } from "@/school/workshop/agency/ProjectList";
import { OrdersScreen } from "@/stock/orders/OrdersScreen";
import { PurchasesScreen } from "@/stock/purchases/PurchasesScreen";
import type { BusinessDocument } from "@/store/records/document";
import type { Deal } from "@/store/records/workspace";
import { useBiz } from "@/store/useBiz";
import { anItem, anOrder } from "@/test/builders";
import { draw } from "@/test/draw";
import { DealsPage } from "@/workspace/deals/DealsPage";

const ad = { id: "ad", title: "Ad", client: "Titli", createdDate: "2026-07-17" };
const deal: Deal = { ...ad, total: 5000, status: "open", milestones: [], note: "As at Diwali" };
const goods = anItem({ desc: "As at Diwali" });
const bill = { id: "bill", date: "2026-07-17", items: [], total: 5000, note: "As at Diwali" };

it.each<[what: string, List: ComponentType, books: Partial<BusinessDocument>]>([
  ["the terms of a deal", DealsPage, { deals: [deal] }],
  ["the notes of a project", ProjectList, { agencyProjects: [{ ...ad, notes: "As at Diwali" }] }],
  ["the note of a purchase bill", PurchasesScreen, { purchaseBills: [bill] }],
  ["what an order says of its goods", OrdersScreen, { salesOrders: [anOrder({ items: [goods] })] }],
])("shows %s again", async (_what, List, books) => {
  useBiz.setState(books);
  draw(
    <MemoryRouter>
      <List />
    </MemoryRouter>,
  );
  for (const folded of page.getByRole("button", { expanded: false }).all()) await folded.click();
  await expect.element(page.getByRole("article")).toHaveTextContent("As at Diwali");
});
