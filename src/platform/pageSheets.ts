/** Height of an A4 sheet in its widths. */
const A4 = 841.89 / 595.28;

/**
 * Lays a long page out for sheets of A4 that follow one another, as a printer does: what would lie across two of them
 * moves to the next one, and a table repeats its heading there.
 */
export function fillSheets(page: HTMLElement) {
  const style = getComputedStyle(page);
  const margin = parseFloat(style.paddingTop) || 0;
  // An amount too long for the paper would be cut off.
  const needed = page.scrollWidth + (parseFloat(style.paddingRight) || 0);
  if (page.scrollWidth > page.offsetWidth) page.style.width = `${needed}px`;

  const height = page.offsetWidth * A4;
  const topOf = (part: Element) => part.getBoundingClientRect().top - page.getBoundingClientRect().top;

  const place = (part: Element) => {
    const top = topOf(part);
    const size = part.getBoundingClientRect().height;
    const sheet = Math.floor(top / height);
    if (top + size <= (sheet + 1) * height - margin) return;

    const fitsOneSheet = size <= height - 2 * margin;
    const inner = fitsOneSheet && getComputedStyle(part).breakInside === "avoid" ? [] : partsOf(part);
    if (inner.length > 0) return inner.forEach(place);
    if (!fitsOneSheet) return;
    moveTo((sheet + 1) * height + margin, part, topOf);
  };
  partsOf(page).forEach(place);
}

/** What may be parted: rows of a table and blocks, but never a row or a text. */
function partsOf(part: Element): Element[] {
  if (part.matches("tr")) return [];
  return [...part.children].filter((child) => !getComputedStyle(child).display.startsWith("inline"));
}

function moveTo(wanted: number, part: Element, topOf: (part: Element) => number) {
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
}
