/** Height of an A4 sheet in its widths. */
const A4 = 841.89 / 595.28;

/**
 * Makes a page ready for the printer. One a little too long for its sheet closes up its gaps; of a longer one, the last
 * sheet begins early enough to hold a line of goods above the totals.
 */
export function readyToPrint(page: HTMLElement) {
  if (closeGaps(page)) return;
  const trial = page.cloneNode(true) as HTMLElement;
  page.after(trial);
  const lastLine = (sheets: Element) => firstHeld(sheets.querySelector(".closing") ?? sheets) as HTMLElement;
  // Chromium does so by itself; Firefox and Safari part what `break-before: avoid` holds together.
  if (fillSheets(trial).includes(lastLine(trial))) lastLine(page).style.breakBefore = "page";
  trial.remove();
}

/** Whether one sheet holds what closes a bill, with a line of goods and the heading above it. */
function closingFits(page: HTMLElement): boolean {
  const closing = page.querySelector(".closing");
  if (!closing) return true;
  const first = firstHeld(closing);
  const heading = first.closest("table")?.tHead?.offsetHeight ?? 0;
  const { minHeight, paddingTop } = getComputedStyle(page);
  const needed = heading + closing.getBoundingClientRect().bottom - first.getBoundingClientRect().top;
  return needed <= parseFloat(minHeight) - 2 * parseFloat(paddingTop);
}

/**
 * Closes up the gaps of a page that is a little too long for its sheet, as far as it takes, and tells whether it fits. The
 * page is at least as high as its sheet, so it grows only when it does not. A longer one keeps its gaps, unless the end of
 * a bill needs their room. `holder` notes how much is left to them.
 */
export function closeGaps(page: HTMLElement, holder = page): boolean {
  const sheet = parseFloat(getComputedStyle(page).minHeight);
  const fitsWith = (room: number) => {
    holder.style.setProperty("--room", `${room}`);
    return page.getBoundingClientRect().height < sheet + 0.1;
  };
  if (fitsWith(1)) return true;
  const hasRoom = closingFits(page);
  const fits = fitsWith(0);
  if (fits) [0.75, 0.5, 0.25, 0].some(fitsWith);
  else if (hasRoom) holder.style.removeProperty("--room");
  return fits;
}

/**
 * Lays a long page out for sheets of A4 that follow one another, as a printer does: what would lie across two of them
 * moves to the next one, and a table repeats its heading there. Gives what begins a new sheet.
 */
export function fillSheets(page: HTMLElement): Element[] {
  const style = getComputedStyle(page);
  const margin = parseFloat(style.paddingTop) || 0;
  // An amount too long for the paper would be cut off.
  const needed = page.scrollWidth + (parseFloat(style.paddingRight) || 0);
  if (page.scrollWidth > page.offsetWidth) page.style.width = `${needed}px`;

  const height = page.offsetWidth * A4;
  const topOf = (part: Element) => part.getBoundingClientRect().top - page.getBoundingClientRect().top;

  const begin: Element[] = [];
  const place = (part: Element) => {
    const top = topOf(part);
    const size = part.getBoundingClientRect().height;
    const sheet = Math.floor(top / height);
    if (top + size <= (sheet + 1) * height - margin) return;

    const fitsOneSheet = size <= height - 2 * margin;
    const inner = fitsOneSheet && getComputedStyle(part).breakInside === "avoid" ? [] : partsOf(part);
    if (inner.length > 0) return inner.forEach(place);
    if (!fitsOneSheet) return;
    const first = firstHeld(part);
    const fitsTogether = top + size - topOf(first) <= height - 2 * margin;
    begin.push(moveTo((sheet + 1) * height + margin, fitsTogether ? first : part, topOf));
  };
  partsOf(page).forEach(place);
  return begin;
}

/** What may be parted: rows of a table and blocks, but never a row or a text. */
function partsOf(part: Element): Element[] {
  if (part.matches("tr")) return [];
  return [...part.children].filter((child) => !getComputedStyle(child).display.startsWith("inline"));
}

/** A part that may not begin a sheet holds on to what is before it: the last row of a table, say. */
function firstHeld(part: Element): Element {
  const before = part.previousElementSibling;
  if (!before || getComputedStyle(part).breakBefore !== "avoid") return part;
  return firstHeld(before.matches("table") ? [...before.querySelectorAll("tr")].at(-1)! : before);
}

function moveTo(wanted: number, part: Element, topOf: (part: Element) => number): Element {
  const { ownerDocument: page } = part;
  const heading = part.closest("table")?.tHead;
  const staysBehind = part.matches("thead tr") || (heading && part.matches("tbody tr:first-child"));
  // A heading moves along with the first row.
  const moved = staysBehind ? part.closest("table")! : part;

  let first = moved;
  let gap = page.createElement("div");
  if (moved.matches("tr")) {
    gap = page.createElement("td");
    const row = page.createElement("tr");
    row.append(gap);
    moved.before(row);
    if (heading?.rows[0]) moved.before((first = heading.rows[0].cloneNode(true) as Element));
  } else moved.before(gap);

  gap.style.cssText = `border:0;padding:0;height:${wanted - topOf(first)}px`;
  // Margins and borders beside the gap may have closed up.
  gap.style.height = `${parseFloat(gap.style.height) + wanted - topOf(first)}px`;
  return moved;
}
