import { MemoryRouter } from "react-router";
import { expect, it } from "vitest";
import { page, userEvent } from "vitest/browser";
import { draw } from "@/test/draw";
import { ImportPage } from "./ImportPage";

it("asks one thing about the columns after the other, then shows the dues", async () => {
  draw(
    <MemoryRouter>
      <ImportPage />
    </MemoryRouter>,
  );
  await userEvent.click(page.getByRole("tab", { name: "Customers" }));
  await userEvent.upload(
    page.getByLabelText("Choose file"),
    new File(["Name,Amount,Hisab,Jama\nSri,500,70,200"], "list.csv"),
  );
  await userEvent.click(page.getByRole("button", { name: "“Amount”" }));
  await expect.element(page.getByRole("button", { name: "Import" })).not.toBeInTheDocument();
  await userEvent.click(page.getByRole("button", { name: "Yes, take “Jama” off" }));
  await expect.element(page.getByText("Dues imported: ₹300")).toBeVisible();
  await expect.element(page.getByRole("button", { name: "Import 1 row" })).toBeDisabled();
  await userEvent.click(page.getByRole("radio", { name: "Sri owes you ₹300." }));
  await expect.element(page.getByRole("button", { name: "Import 1 row" })).toBeEnabled();
});
