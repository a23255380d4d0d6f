import { useMemo } from "react";
import { numberOf } from "@/base/figures";
import { NumberField } from "@/kit/NumberInput";
import type { Product } from "@/store/records/stock";
import { isOnPaper, type UnitQuestion, unitQuestion } from "@/store/stock/recounts";
import { useBiz } from "@/store/useBiz";
import type { ItemDraft } from "./itemDraft";

/** One of each unit, and many. */
const WORDS: Partial<Record<string, [one: string, many: string]>> = {
  pcs: ["piece", "pieces"],
  packet: ["packet", "packets"],
  box: ["box", "boxes"],
  dozen: ["dozen", "dozen"],
  case: ["case", "cases"],
  bag: ["bag", "bags"],
  kg: ["kilogram", "kilograms"],
  g: ["gram", "grams"],
  l: ["litre", "litres"],
  ml: ["millilitre", "millilitres"],
  m: ["metre", "metres"],
  ft: ["foot", "feet"],
};

/** The question in words: "1 box = how many pieces?" */
export const contentsText = ({ larger, smaller }: UnitQuestion) =>
  `1 ${WORDS[larger]?.[0] ?? larger} = how many ${WORDS[smaller]?.[1] ?? smaller}?`;

/** What the editor has to ask about the new unit of an item, if anything: its older bills still count in the former one. */
export function useUnitQuestion(item: Product | undefined, changed: Partial<Product>): UnitQuestion | undefined {
  const question = item && unitQuestion(item, changed);
  const isOpen = question !== undefined;
  const counts = useMemo(() => isOpen && item !== undefined && isOnPaper(useBiz.getState(), item), [isOpen, item]);
  return counts ? question : undefined;
}

/** How much one of the former unit is in the new one, by what was typed; nothing while that is still to be answered. */
export const recountBy = (question: UnitQuestion | undefined, { contents }: ItemDraft) =>
  question && numberOf(contents) > 0 ? question.factor(numberOf(contents)) : undefined;

interface ContentsFieldProps {
  question: UnitQuestion;
  draft: ItemDraft;
  change: (fields: Partial<ItemDraft>) => void;
}

/** Asks how many of the smaller unit are in the larger one. */
export function ContentsField({ question, draft, change }: ContentsFieldProps) {
  return (
    <NumberField
      label={contentsText(question)}
      hint="1 = only the name was wrong"
      className="span-half"
      value={draft.contents}
      onChange={(contents) => change({ contents })}
    />
  );
}
