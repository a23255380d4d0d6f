import { clsx, type ClassValue } from "clsx";
import { createTailwindMerge } from "tailwind-merge";

const isAny = () => true;

/** Utilities that take a size or a place; each is a kind of its own. */
const MEASURES = [
  ..."p px py pt pr pb pl m mx my mt mr mb ml gap gap-x gap-y w h size min-w max-w min-h max-h".split(" "),
  ..."inset top right bottom left z items justify self col row grid-cols grid-rows order basis".split(" "),
  ..."bg opacity rounded shadow overflow leading tracking".split(" "),
];

/** The utilities of this program: its own sizes and colours, which the merger's usual list does not know. */
const merge = createTailwindMerge(() => ({
  cacheSize: 500,
  theme: {},
  classGroups: {
    ...Object.fromEntries(MEASURES.map((name) => [name, [{ [name]: [isAny] }]])),
    display: ["block", "inline", "inline-block", "flex", "inline-flex", "grid", "inline-grid", "contents", "hidden"],
    position: ["static", "relative", "absolute", "fixed", "sticky"],
    direction: [{ flex: ["row", "col", "row-reverse", "col-reverse"] }],
    wrap: [{ flex: ["wrap", "nowrap"] }],
    flex: [{ flex: [isAny] }],
    grow: [{ grow: ["", isAny] }],
    shrink: [{ shrink: ["", isAny] }],
    "text-size": [{ text: ["cap", "xs", "sm", "base", "md", "lg", "xl", "2xl"] }],
    "text-align": [{ text: ["left", "center", "right", "start", "end"] }],
    "text-color": [{ text: [isAny] }],
    weight: [{ font: ["normal", "medium", "semibold", "bold"] }],
    family: [{ font: ["sans", "mono"] }],
  },
  conflictingClassGroups: {
    p: ["px", "py", "pt", "pr", "pb", "pl"],
    px: ["pr", "pl"],
    py: ["pt", "pb"],
    m: ["mx", "my", "mt", "mr", "mb", "ml"],
    mx: ["mr", "ml"],
    my: ["mt", "mb"],
    gap: ["gap-x", "gap-y"],
    size: ["w", "h"],
  },
  conflictingClassGroupModifiers: {},
  orderSensitiveModifiers: [],
}));

/** Joins class names; of two utilities that set the same thing the later one stays. */
export const cn = (...parts: ClassValue[]): string => merge(clsx(parts));
