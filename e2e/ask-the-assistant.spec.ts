/*
 * Walks one owner through the assistant in a single long test, in which the steps build on each
 * other and must run in order. They share the page, the shop's store and the scripted bot, whose
 * queued twists and recorded requests let the test steer and inspect the other side. Each answer
 * is checked on the screen, and its effect is then read from the store. The expense booked midway
 * must still show as booked when the chat is reopened near the end, and the last step swaps the
 * owner for a staff session.
 */
import type { Page } from "@playwright/test";
import { aParty, aProduct, aSale } from "../src/test/builders";
import { expectAccessible } from "./pages/accessible";
import { ask } from "./pages/assistant";
import { expect, test } from "./pages/cloud";

/**
 * The later figures follow from these: 3 bags of sugar at 2000 make 6000, and 5% GST brings them
 * to 6300. The sale carries the contact's phone number, and the steps expect its debt under that
 * contact's name.
 */
const BOOKS = {
  contacts: [aParty({ id: "sri", name: "Sri Traders", phone: "9800000147" })],
  products: [aProduct({ name: "Sugar 50 kg", price: 2000, cost: 1800, gstRate: 5, stock: 40 })],
  sales: [aSale({ date: "2025-04-10", mode: "credit", amount: 118_000, custPhone: "9800000147" })],
};

const openAssistant = (page: Page) => page.getByRole("navigation").getByRole("link", { name: "AI Assistant" }).click();

/** The microphone hears a tone of one second. */
const speakIntoMicrophone = (page: Page) =>
  page.evaluate(() => {
    // Replaced inside the page, so the recording needs neither a real device nor a permission.
    navigator.mediaDevices.getUserMedia = async () => {
      const sound = new AudioContext();
      const [tone, microphone] = [sound.createOscillator(), sound.createMediaStreamDestination()];
      tone.connect(microphone);
      tone.start();
      tone.stop(sound.currentTime + 1);
      // The stream is kept on window so that a later step can ask whether it is still active. The
      // end of the tone does not end the stream; that takes stopping its tracks.
      Object.assign(window, { microphone: microphone.stream });
      return microphone.stream;
    };
  });

test("an owner asks the assistant, lets it read the books, and turns its answers into a bill and an expense", async ({
  cloud,
}) => {
  const { page, store } = await cloud.openShop();
  const { bot } = cloud.servers.website;
  // The callback runs in the page and cannot see this file's constants, so BOOKS is passed as an
  // argument. Spreading the current business keeps its other fields while the GSTIN is set.
  await store.evaluate(
    (biz, books) => biz.setState({ ...books, business: { ...biz.getState().business, gstin: "27AAPFU0939F1ZV" } }),
    BOOKS,
  );
  // Locators are looked up anew at each use, so these three serve all the steps, even after
  // dialogs and screens have changed.
  const button = (name: string) => page.getByRole("button", { name, exact: true });
  const composer = page.getByRole("textbox", { name: "Ask anything about Hatu Vesk…" });
  const messages = page.getByRole("log");

  await test.step("a question, consent, a look-up and a streamed answer", async () => {
    await openAssistant(page);
    await expect(page.getByRole("region", { name: "Today" })).toContainText("Collect ₹1,18,000 · Sri Traders");
    await expectAccessible(page);
    await button("Who should I collect from first?").click();
    await expect(page.getByText("Allow Ravel to read your business data?")).toBeVisible();
    // The consent question is on the screen by now, so this shows that asking alone has not sent
    // the party's name.
    expect(bot.received.join()).not.toContain("Sri Traders");

    bot.pause = 100;
    bot.twists.push("cut a character", "cut a character");
    await button("Allow").click();
    // Catches the answer half-way: its beginning is there, but "days late" does not follow yet.
    // The pause set above keeps that state on the screen long enough to be seen; an answer
    // arriving in one piece could slip past. [^] also matches line breaks, which innerText
    // contains.
    await page.waitForFunction(() => /Scripted answer(?![^]*days late)/.test(document.body.innerText));
    await expect(messages).toContainText("You have ₹1,18,000 to collect; ₹1,18,000 is overdue.");
    await expect(messages.getByRole("link", { name: "Sri Traders's khata" })).toHaveAttribute("href", /party=sri$/);
    await expectAccessible(page);
    bot.pause = 0;
  });

  await test.step("one tap reminds the party", async () => {
    // Routed on the context, since the link opens in a new page that a route on this page would
    // not cover.
    await page.context().route("https://wa.me/**", (route) => route.fulfill({ body: "WhatsApp" }));
    // The wait starts before the click and is awaited after it; started later, it could miss the
    // new page.
    const opened = page.context().waitForEvent("page");
    await button("Remind Sri Traders").click();
    const whatsApp = await opened;
    // 1%2C18%2C000 is 1,18,000 with its commas encoded for a URL, and 91 stands before the ten
    // digits of the party's number.
    await expect(whatsApp).toHaveURL(/wa\.me\/919800000147.*1%2C18%2C000/);
    await whatsApp.close();
    expect(await store.evaluate((biz) => biz.getState().contacts[0].remindedAt)).toMatch(/^\d{4}-/);
  });

  await test.step("a failed turn is tried again, and a reply is only ever text", async () => {
    // The reply comes after both failures in the queue and shows after one press of "Try again".
    // It holds markup that must appear as plain characters, and the same expense twice.
    bot.twists.push("fail", "fail", { reply: "<img src=x> [[expense:Rs. 250|Tempo]][[expense:Rs. 250|Tempo]]" });
    await ask(page, "I paid the tempo");
    await expect(messages.getByRole("alert")).toHaveText("Scripted failure of the test website.");
    await button("Try again").click();
    await expect(messages.getByText("<img src=x>")).toBeVisible();
    // Trying again must not add the question to the chat a second time.
    await expect(messages.getByText("I paid the tempo")).toHaveCount(1);
  });

  await test.step("an expense is booked once", async () => {
    // A click needs exactly one matching button, so the expense that the reply named twice has to
    // be offered once. The double click must then still book a single expense: toMatchObject also
    // compares the length of the list.
    await button("Confirm and save").dblclick();
    await expect(page.getByText("Saved in Expenses")).toBeVisible();
    expect(await store.evaluate((biz) => biz.getState().expenses)).toMatchObject([{ amount: 250, category: "Tempo" }]);
  });

  await test.step("spoken words go into the input, and no further", async () => {
    await speakIntoMicrophone(page);
    // The two spaces at the end are deliberate: the transcript must join the typed words with just
    // one.
    await composer.fill("Ravel,  ");
    const sent = bot.received.length;
    await button("Speak").click();
    await expect(composer).toHaveValue("Ravel, Scripted transcript: What should I focus on today?");
    await expect(composer).toBeFocused();
    expect(bot.heard).toMatchObject([{ type: "audio/webm;codecs=opus", lang: "en" }]);
    // The microphone has been let go, and the bot has received no more than before the words were
    // spoken.
    expect([await page.evaluate("microphone.active"), bot.received.length]).toEqual([false, sent]);
  });

  await test.step("a draft that the browser will not keep says so", async () => {
    await ask(page, "Purchase from Agro Mills: sugar x 10 @ 1750");
    const draft = page.getByRole("region", { name: "Purchase draft · Agro Mills" });
    // 10 × 1750 is 17,500, and 5% GST adds 875, which makes 18,375. The rate is the one typed in
    // the message, not the product's cost of 1800.
    await expect(draft).toContainText(/New supplier.*10 × ₹1,750.*About ₹18,375 with GST/);
    // The handle refers to a function that stays in the page and remembers the real setItem. It
    // has to be run at the end of this step, or storage would go on failing in the steps that
    // follow.
    const release = await page.evaluateHandle(() => {
      const { setItem } = Storage.prototype;
      Storage.prototype.setItem = () => {
        throw new Error("Full");
      };
      return () => void (Storage.prototype.setItem = setItem);
    });
    await draft.getByRole("button", { name: "Review and save" }).click();
    await expect(draft.getByRole("alert")).toHaveText(/Could not open the draft/);
    await release.evaluate((run) => run());
  });

  await test.step("a drafted bill is saved in the invoice form", async () => {
    await ask(page, "Bill for sri: sugar 3; Caviar 1");
    const draft = page.getByRole("region", { name: "Bill draft · Sri Traders" });
    // Caviar is not among the products, so it is named but adds nothing to the total: 3 × 2000
    // plus 5% is 6300.
    await expect(draft).toContainText(/3 × ₹2,000.*Not in your catalogue: Caviar.*About ₹6,300 with GST/);
    await draft.getByRole("button", { name: "Review and save" }).click();
    await page.getByRole("button", { name: "Save invoice INV-0001" }).click();
    // Only a sale made from an invoice has an invoiceId, which leaves out the sale that the books
    // began with.
    await expect
      .poll(() => store.evaluate((biz) => biz.getState().sales.filter((sale) => sale.invoiceId)))
      .toMatchObject([{ customer: "Sri Traders", amount: 6300 }]);
  });

  await test.step("the saved chat does not offer the expense again, and the books can be closed to it", async () => {
    // Escape is pressed only once the form has gone, so that it does not act on the form.
    await expect(page.getByRole("button", { name: /^Save invoice/ })).toBeHidden();
    await page.keyboard.press("Escape");
    await openAssistant(page);
    await button("Chats").click();
    await page.getByRole("dialog").getByText("Who should I collect from first?").click();
    await expect(page.getByText("Saved in Expenses")).toBeVisible();
    await expect(button("Confirm and save")).toBeHidden();
    // Turning access off takes the consent back: the next question brings the request for it
    // again, and what the bot received last has no data.
    await button("Turn off").click();
    await ask(page, "Khata of Sri");
    await expect(button("Allow")).toBeVisible();
    expect(JSON.parse(bot.received.at(-1)!)).not.toHaveProperty("data");
  });

  await test.step("staff get the buttons of a reply that lead them somewhere, but no brief, chats or drafts", async () => {
    // The cloud knows no such login, and would end it.
    await page.route(`${cloud.servers.api.url}/**`, (route) => route.abort());
    await store.evaluate((biz) => {
      biz.setState({ session: { kind: "staff", staffId: "ravi", name: "Ravi", perms: ["invoices"] } });
    });
    // Waits for the staff's screen first; the count of zero below could otherwise be taken before
    // the session has changed.
    await expect(page.getByText("Start with an example")).toBeVisible();
    await expect(page.getByRole("region", { name: "Today" }).or(button("Chats"))).toHaveCount(0);
    // This session may only see invoices, so of the three markers just that link may appear. The
    // link is awaited first, so that the absence of the other two is checked on a finished reply.
    bot.twists.push({ reply: "Here.[[expense:90|Tea]][[open:invoices]][[open:reports]]" });
    await ask(page, "Tea for 90");
    await expect(messages.getByRole("link", { name: "Invoices" })).toBeVisible();
    await expect(messages.getByRole("link", { name: "Reports" })).toHaveCount(0);
    await expect(page.getByText("Expense to record")).toBeHidden();
  });
});
