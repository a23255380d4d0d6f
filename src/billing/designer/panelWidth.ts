export const PANEL_WIDTH_KEY = "ravelkit:invdesigner:panelwidth";

export const NARROWEST = 380;
export const WIDEST = 850;
/** What the menu is reckoned to take of the window. */
const MENU = 170;

/** The width of the control panel in pixels: the remembered one when it is usable, else a share of the window. */
export function firstWidth(stored: string | null, windowWidth: number): number {
  const width = parseInt(stored ?? "", 10);
  if (width >= NARROWEST && width <= WIDEST) return width;
  return Math.min(680, Math.max(460, Math.round(0.54 * (windowWidth - MENU))));
}

/** How far a drag gets: the preview always keeps some room. */
export const draggedWidth = (wanted: number, windowWidth: number): number =>
  Math.min(Math.max(Math.round(wanted), NARROWEST), WIDEST, Math.round((windowWidth - MENU) * 0.72));
