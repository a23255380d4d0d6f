import { aParty, aProduct } from "../src/test/builders";
import { expectAccessible } from "./pages/accessible";
import { expect, test } from "./pages/cloud";

const SOAP = 'Soap <img src="x"> </script>';

test("an order and a collection go from the public page at 360 px into the books", async ({ cloud }) => {
  const { page: shop, store } = await cloud.openShop();
  const press = (name: string, page = shop) => page.getByRole("button", { name, exact: true }).click();
  await store.evaluate(
    (biz, { contact, products }) => {
      const { business, addStaff } = biz.getState();
      addStaff({ name: "Ravi Kale", phone: "", salaryType: "monthly", salary: 0, joiningDate: "2026-01-01" });
      const contacts = [{ ...contact, salesmanId: biz.getState().staff[0].id }];
      biz.setState({ contacts, products, business: { ...business, gstStatus: "registered", phone: "9500000147" } });
    },
    {
      contact: aParty({ id: "sri", name: "Sri Traders", priceTier: "wholesale", openingBalance: 5000 }),
      products: [
        aProduct({ id: "dal", name: "Toor Dal", unit: "kg", price: 120, prices: { wholesale: 110 }, stock: 437 }),
        aProduct({ id: "soap", name: SOAP, price: 30, stock: 0 }),
        aProduct({ id: "haldi", name: "Turmeric", unit: "g", price: 0.2625 }),
      ],
    },
  );
  await shop.getByRole("link", { name: "Orders", exact: true }).click();
  await expect.poll(() => store.evaluate((biz) => biz.getState().liveSync.state)).toBe("synced");
  await shop.getByRole("tab", { name: "Order links" }).click();
  await expect(shop.getByText("Nothing new.")).toBeVisible();

  async function makeLink(kind: string, holder: string) {
    await shop.getByRole("radio", { name: `For a ${kind}` }).check();
    await shop.getByRole("combobox").selectOption(holder);
    await press("Create link");
    await expect(shop.getByText(`Link ready for ${holder}.`)).toBeVisible();
    return (await shop
      .getByRole("article")
      .filter({ hasText: holder })
      .getByText(/\/o\/\w{32}$/)
      .textContent())!;
  }
  const partyLink = await makeLink("party", "Sri Traders");
  const salesmanLink = await makeLink("salesman", "Ravi Kale");

  const phone = await cloud.newDevice({ viewport: { width: 360, height: 720 }, hasTouch: true });
  await test.step("the party orders, loads the page again when the reply is lost, and sends it again", async () => {
    await phone.goto(partyLink);
    await expect(phone.getByText("₹5,000")).toBeVisible();
    await expect(phone.getByRole("listitem").first()).toContainText(SOAP);
    await expect(phone.getByText("₹0.2625 / g")).toBeVisible();
    await press(`More ${SOAP}`, phone);
    await expectAccessible(phone);
    await phone.getByLabel("Search items").fill("dal too");
    await expect(phone.getByRole("listitem")).toHaveText([/Toor Dal₹110 \/ kg/]);
    await phone.getByLabel("Quantity of Toor Dal").fill("2,5");
    await press("Check order", phone);
    await expect(phone.getByRole("alert")).toHaveText("The quantity of Toor Dal is not a number.");
    await phone.getByLabel("Quantity of Toor Dal").fill("2.5");
    await press("Check order", phone);
    await expect(phone.getByRole("status")).toHaveText("2 items · about ₹305 before GST");
    await phone.getByLabel("Note").fill("By noon");
    await phone.route(partyLink, (route) => route.fetch().then(() => route.abort()), { times: 1 });
    await press("Send order", phone);
    await expect(phone.getByRole("alert")).toContainText("No reply from the shop.");
    await phone.reload();
    await expect(phone.getByLabel("Quantity of Toor Dal")).toHaveValue("2.5");
    await press("Check order", phone);
    await press("Send order", phone);
    await expect(phone.getByRole("heading", { name: "Order sent" })).toBeVisible();
  });

  await test.step("the salesman notes a cheque", async () => {
    await phone.emulateMedia({ colorScheme: "dark" });
    await phone.goto(salesmanLink);
    await phone.getByRole("combobox").selectOption("Sri Traders");
    await expect(phone.getByText("₹110 / kg")).toBeVisible();
    await phone.getByRole("radio", { name: "Collection" }).check();
    await phone.getByLabel("Amount").fill("1,500");
    await phone.getByRole("radio", { name: "Cheque" }).check();
    await phone.getByLabel("Cheque number").fill("004512");
    await expectAccessible(phone);
    await press("Send collection", phone);
    await expect(phone.getByRole("heading", { name: "Collection sent" })).toBeVisible();
    await press("Send another", phone);
    await expect(phone.getByRole("combobox")).toHaveValue("");
  });

  await test.step("money that he has typed outlasts an order and a reload", async () => {
    await phone.getByRole("combobox").selectOption("Sri Traders");
    await phone.getByLabel("Amount").fill("800");
    await phone.getByRole("radio", { name: "Order" }).check();
    await press("More Toor Dal", phone);
    await press("Check order", phone);
    await phone.route(salesmanLink, (route) => route.fulfill({ json: { ok: true } }), { times: 1 });
    await press("Send order", phone);
    await expect(phone.getByRole("heading", { name: "Order sent" })).toBeVisible();
    await phone.reload();
    await phone.getByRole("radio", { name: "Collection" }).check();
    await expect(phone.getByLabel("Amount")).toHaveValue("800");
  });

  await test.step("the owner adds both, and the party sees its new due", async () => {
    await press("Check now. Check for new orders");
    await expect(shop.getByRole("heading", { name: "Received · 2" })).toBeVisible();
    await expect(shop.getByText("About ₹359.90 with GST at today's rates")).toBeVisible();
    await expect(shop.getByText("₹1,500 · Cheque · Chq 004512")).toBeVisible();
    await expectAccessible(shop);
    await press("Add as order");
    await expect(shop.getByText("Order SO-0001 added for Sri Traders")).toBeVisible();
    await press("Add to khata");
    await expect(shop.getByText("₹1,500 added to Sri Traders's khata")).toBeVisible();
    const waiting = () => cloud.servers.api.database.query("select id from link_entries where sealed is not null");
    await expect.poll(waiting).toEqual([]);

    await shop.getByRole("tab", { name: "Pending · 1" }).click();
    await expect(shop.getByText("Sent via order link · By noon")).toBeVisible();
    await shop.getByRole("tab", { name: "Order links" }).click();
    await expect(async () => {
      await phone.goto(partyLink);
      await expect(phone.getByText("₹3,500")).toBeVisible({ timeout: 1000 });
    }).toPass();
  });

  await test.step("a rejected order adds nothing, and a link that is turned off is dead", async () => {
    await press("More Toor Dal", phone);
    const quantity = phone.getByLabel("Quantity of Toor Dal");
    for (const keys of ["10", "0"]) {
      await quantity.click();
      await phone.keyboard.type(keys);
    }
    await expect(quantity).toHaveValue("100");
    await press("Check order", phone);
    await press("Send order", phone);
    await press("Send another", phone);
    await press("Check now. Check for new orders");
    await press("Reject");
    await shop.getByRole("alertdialog").getByRole("button", { name: "Reject" }).click();
    await expect(shop.getByText("Nothing new.")).toBeVisible();
    await expect(shop.getByRole("tab", { name: "Pending · 1" })).toBeVisible();

    await shop.getByRole("article").filter({ hasText: "Party link" }).getByRole("button", { name: "Turn off" }).click();
    await shop.getByRole("alertdialog").getByRole("button", { name: "Turn off" }).click();
    await expect(shop.getByText("Link for Sri Traders turned off.")).toBeVisible();
    await phone.reload();
    await expect(phone.getByRole("heading")).toHaveText(
      "This link does not work any more. Ask the shop for a new one.",
    );
  });
});
