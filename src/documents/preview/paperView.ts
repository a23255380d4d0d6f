/** How the scale of a sheet is chosen: to fit the view, or by hand. */
export type Zoom = "fit-page" | "fit-width" | number;

export interface Size {
  width: number;
  height: number;
}

export const PX_PER_MM = 96 / 25.4;
export const LEAST_ZOOM = 0.25;
export const MOST_ZOOM = 2.5;

const within = (value: number, least: number, most: number) => Math.min(most, Math.max(least, value));
const rounded = (value: number, decimals: number) => Number(value.toFixed(decimals));

/** A sheet of paper in whole pixels. */
export const paperPx = (widthMm: number, heightMm: number): Size => ({
  width: Math.round(widthMm * PX_PER_MM),
  height: Math.round(heightMm * PX_PER_MM),
});

/** Shows a page at another size. Of a smaller one, Firefox leaves out most thin lines unless it is turned by a trace. */
export const atScale = (scale: number) => `scale(${scale})${scale < 1 ? " rotate(0.001deg)" : ""}`;

/** What a paper is called, upright or on its side. */
export function paperName(widthMm: number, heightMm: number): string {
  const shortSide = Math.min(widthMm, heightMm);
  return shortSide === 210 ? "A4" : shortSide === 148 ? "A5" : "Thermal";
}

/** The scale at which a sheet is shown in the room that its view has; a guess until that is measured. */
export function shownScale(zoom: Zoom, paper: Size, room?: Size): number {
  if (typeof zoom === "number") return zoom;
  if (!room) return 0.55;
  const share = (side: keyof Size) => Math.max(120, room[side] - 8) / paper[side];
  const [fit, least] =
    zoom === "fit-width" ? [share("width"), LEAST_ZOOM] : [Math.min(share("width"), share("height")), 0.2];
  return rounded(within(fit, least, MOST_ZOOM), 3);
}

/** The zoom one step nearer (1) or further away (-1). */
export const steppedZoom = (scale: number, step: 1 | -1) =>
  within(rounded(scale + step * 0.15, 2), LEAST_ZOOM, MOST_ZOOM);

/** The zoom after two fingers have moved apart by this factor. */
export const pinchedZoom = (scale: number, factor: number) => rounded(within(scale * factor, 0.3, MOST_ZOOM), 2);

/** How many sheets the content needs. A few pixels too many make no new one. */
export const pageCount = (contentHeight: number, paper: Size) =>
  Math.max(1, Math.ceil((contentHeight - 16) / paper.height));

/** The page that a scrolled view shows: it counts once its top is near the top of the view. */
export const pageAt = (offset: number, shownPageHeight: number, pages: number) =>
  within(Math.floor((offset + 80) / shownPageHeight) + 1, 1, pages);
