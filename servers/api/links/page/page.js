// The public order page. Whatever the catalogue holds is written as text, never as HTML.

const byId = (id) => document.getElementById(id);
const chosen = (name) => document.querySelector(`[name=${name}]:checked`).value;
const { kind, biz, label, lid, parties, items, at } = JSON.parse(byId("catalogue").textContent);
const isSalesman = kind === "salesman";

const AT_ONCE = 50;
const STOCK = { low: "Low stock", out: "Out of stock" };
const NO_REPLY =
  "No reply from the shop. Check the internet and press again before you change anything: it will not be sent twice.";

/** Where the phone keeps what is typed, in case the page is loaded again. Later the same goods are a new order. */
const DRAFT = `order link ${lid}`;
const DRAFT_LASTS_MS = 3 * 60 * 60 * 1000;
const FIELDS = ["party", "amount", "ref", "note"];

/** The quantities as they are typed, by item. */
const typed = new Map();
let shown = AT_ONCE;
let isChecking = false;
let isSending = false;
let formId = newFormId();

function newFormId() {
  return crypto.getRandomValues(new Uint32Array(4)).join("-");
}

function inr(rupees) {
  const digits = Math.round(rupees * 100) % 100 === 0 ? 0 : 2;
  // What a gram costs has parts of a paisa.
  const most = rupees > 0 && rupees < 1 ? 4 : digits;
  return `₹${rupees.toLocaleString("en-IN", { minimumFractionDigits: digits, maximumFractionDigits: most })}`;
}

/** 0 for an empty field, NaN for what is no number. A comma only ever stands between thousands: "1,5" is no 15. */
function numberOf(text = "") {
  return /^(\d*|\d{1,3}(,\d{2,3})*,\d{3})(\.\d*)?$/.test(text.trim()) ? Number(text.replaceAll(",", "")) : NaN;
}

const party = () => (isSalesman ? parties.find(({ id }) => id === byId("party").value) : parties[0]);
const rateOf = (item) => Number({ wholesale: item.w, distributor: item.d }[party()?.tier] ?? item.r);
const qtyOf = (item) => numberOf(typed.get(item));
const picked = () => [...typed.keys()].filter((item) => qtyOf(item) !== 0);
const isOrder = () => chosen("type") === "order";

/** With its number, so that a form whose reply was lost is still sent only once. */
function keepDraft() {
  const fields = FIELDS.map((id) => [id, byId(id).value]);
  const choices = ["type", "mode"].map((name) => [name, chosen(name)]);
  const lines = [...typed].map(([item, qty]) => [item.id, qty]);
  try {
    localStorage.setItem(DRAFT, JSON.stringify({ formId, fields, choices, lines, at: Date.now() }));
  } catch {
    // The phone keeps nothing for this page.
  }
}

function dropDraft() {
  try {
    localStorage.removeItem(DRAFT);
  } catch {
    // Nothing was kept.
  }
}

function takeDraft() {
  try {
    const draft = JSON.parse(localStorage.getItem(DRAFT));
    if (!draft || Date.now() - draft.at > DRAFT_LASTS_MS) return;
    for (const [id, value] of draft.fields) byId(id).value = value;
    for (const [name, value] of draft.choices) document.querySelector(`[name=${name}][value=${value}]`).checked = true;
    const offered = new Map(items.map((item) => [item.id, item]));
    for (const [id, qty] of draft.lines) if (offered.has(id)) typed.set(offered.get(id), qty);
    formId = draft.formId;
  } catch {
    // The phone keeps nothing for this page.
  }
}

/** Gives an element its text, and hides it while there is none. */
function write(id, text) {
  Object.assign(byId(id), { textContent: text || "", hidden: !text });
}

function show(parts) {
  for (const [id, isShown] of Object.entries(parts)) byId(id).hidden = !isShown;
}

function itemRow(item) {
  const row = byId("item").content.firstElementChild.cloneNode(true);
  const [less, field, more] = row.querySelector(".stepper").children;
  row.querySelector("b").textContent = item.name;
  row.querySelector(".rate").textContent =
    inr(rateOf(item)) + (item.unit ? ` / ${item.unit}` : "") + (item.gst ? ` + ${item.gst}% GST` : "");
  row.querySelector(".badge").textContent = STOCK[item.stock] ?? "";
  row.dataset.stock = item.stock;
  less.setAttribute("aria-label", `Less ${item.name}`);
  field.setAttribute("aria-label", `Quantity of ${item.name}`);
  more.setAttribute("aria-label", `More ${item.name}`);
  field.value = typed.get(item) ?? "";

  const mark = () => {
    row.dataset.picked = qtyOf(item) > 0;
    field.setAttribute("aria-invalid", Number.isNaN(qtyOf(item)));
  };
  const take = () => {
    typed.set(item, field.value);
    mark();
    drawFoot();
  };
  const step = (by) => () => {
    const qty = Math.round(((qtyOf(item) || 0) + by) * 1000) / 1000;
    field.value = qty > 0 ? qty : "";
    take();
    keepDraft();
  };
  // As it was last pressed or typed. The first press selects a quantity, a further one places the cursor.
  let known;
  field.oninput = () => {
    known = field.value;
    take();
  };
  field.onblur = () => (known = undefined);
  field.onmousedown = ({ button, detail }) => {
    // By touch, a press into a selection would not place the cursor.
    if (button === 0 && detail < 2) field.selectionEnd = field.selectionStart;
  };
  field.onclick = () => {
    if (field.value !== known && field.selectionStart === field.selectionEnd) field.select();
    known = field.value;
  };
  less.onclick = step(-1);
  more.onclick = step(1);
  mark();
  return row;
}

function foundItems() {
  const words = byId("search").value.toLowerCase().split(/\s+/);
  return items.filter(({ name }) => words.every((word) => name.toLowerCase().includes(word)));
}

function draw() {
  const isFinding = isOrder() && !isChecking;
  const found = isFinding ? foundItems() : [];
  const listed = isChecking ? picked() : found.slice(0, shown);
  byId("items").replaceChildren(...listed.map(itemRow));
  write("due-amount", party() && inr(Number(party().due)));
  write("ref-name", chosen("mode") === "cheque" ? "Cheque number" : "Reference (optional)");
  show({
    due: party(),
    kinds: isSalesman && !isChecking,
    finding: isFinding,
    items: listed.length > 0,
    none: isFinding && found.length === 0,
    more: found.length > shown,
    checking: isChecking,
    back: isChecking,
    collection: !isOrder(),
    reference: chosen("mode") !== "cash",
    noting: !isFinding,
  });
  drawFoot();
}

function drawFoot(fault = "") {
  const lines = isOrder() ? picked() : [];
  const value = lines.reduce((sum, item) => sum + (qtyOf(item) || 0) * rateOf(item), 0);
  write(
    "sum",
    lines.length > 0 && `${lines.length} item${lines.length > 1 ? "s" : ""} · about ${inr(value)} before GST`,
  );
  write("next", isSending ? "Sending…" : !isOrder() ? "Send collection" : isChecking ? "Send order" : "Check order");
  byId("fault").textContent = fault;
}

function whatIsMissing() {
  if (!party()) return "Choose a party first.";
  if (!isOrder()) return numberOf(byId("amount").value) > 0 ? "" : "Enter the amount that was collected.";
  const unreadable = picked().find((item) => Number.isNaN(qtyOf(item)));
  if (unreadable) return `The quantity of ${unreadable.name} is not a number.`;
  return picked().length > 0 ? "" : "Enter a quantity for at least one item.";
}

/** What is ordered of an item, in the unit that this page shows: the shop may count it in another one by now. */
const lineOf = (item) => ({ id: item.id, qty: qtyOf(item), formerUnits: item.formerUnits });

function filledForm() {
  const form = { formId, type: chosen("type"), partyId: party().id, note: byId("note").value };
  if (isOrder()) return { ...form, items: picked().map(lineOf) };
  const mode = chosen("mode");
  return { ...form, amount: numberOf(byId("amount").value), mode, ref: mode === "cash" ? "" : byId("ref").value };
}

/** Answers why the form was not taken; nothing when it was. */
async function post(form) {
  const patience = new AbortController();
  setTimeout(() => patience.abort(), 30_000);
  try {
    const reply = await fetch(location.pathname, {
      method: "POST",
      headers: { "content-type": "application/json" },
      body: JSON.stringify(form),
      signal: patience.signal,
    });
    const { ok, error } = await reply.json();
    return ok ? "" : error || NO_REPLY;
  } catch {
    return NO_REPLY;
  }
}

async function send() {
  const form = filledForm();
  const { name } = party();
  isSending = byId("form").inert = true;
  drawFoot();
  const fault = await post(form);
  isSending = byId("form").inert = false;
  if (fault) return drawFoot(fault);

  write("sent-title", form.items ? "Order sent" : "Collection sent");
  const what = form.items ? `the order for ${name}` : `your note of ${inr(form.amount)} from ${name}`;
  write("sent-text", `${biz.name} has ${what} and will check it.`);
  if (form.items) typed.clear();
  for (const id of ["note", "search", ...(form.items ? [] : ["amount", "ref"])]) byId(id).value = "";
  formId = newFormId();
  // The next one is another party's, unless more is typed for this one.
  if (picked().length > 0 || byId("amount").value || byId("ref").value) keepDraft();
  else {
    byId("party").value = "";
    dropDraft();
  }
  isChecking = false;
  show({ form: false, sent: true });
  byId("sent-title").focus();
}

function turnTo(checking) {
  isChecking = checking;
  show({ form: true, sent: false });
  draw();
  scrollTo(0, 0);
  if (checking) byId("checking").focus({ preventScroll: true });
}

byId("next").onclick = (click) => {
  // The second half of a double tap on "Check order" must not send.
  if (isSending || click.detail > 1) return;
  const missing = whatIsMissing();
  if (missing) drawFoot(missing);
  else if (isOrder() && !isChecking) turnTo(true);
  else void send();
};
byId("back").onclick = byId("again").onclick = () => turnTo(false);
byId("more").onclick = () => {
  shown += AT_ONCE;
  draw();
};
byId("search").oninput = () => {
  shown = AT_ONCE;
  draw();
};
for (const choice of document.querySelectorAll("select, [type=radio]")) choice.onchange = draw;
byId("form").addEventListener("input", keepDraft);

document.documentElement.classList.toggle("dark", matchMedia("(prefers-color-scheme: dark)").matches);
write("shop", biz.name);
const day = new Date(at).toLocaleDateString("en-IN", { day: "numeric", month: "short", year: "numeric" });
write("updated", `${isSalesman ? `${label} · ` : ""}Rates and dues as of ${day}`);
write("party-name", !isSalesman && parties[0]?.name);
write("upi", biz.upi && `Pay by UPI: ${biz.upi}`);
byId("call").href = `tel:${String(biz.phone).replace(/[^\d+]/g, "")}`;
byId("party").append(
  new Option("Choose…", ""),
  ...parties.map(({ id, name, beat }) => new Option(beat ? `${name} · ${beat}` : name, id)),
);
takeDraft();
show({ call: biz.phone, choose: isSalesman, form: parties.length > 0, closed: parties.length === 0 });
draw();
