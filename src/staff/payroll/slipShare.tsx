import { monthLabel } from "@/base/dates";
import { waLink } from "@/base/links";
import { SlipCard } from "@/documents/cards/SlipCard";
import type { ShareSpec } from "@/documents/share/ShareSheet";
import { employerOn, salarySlipText, type Slip, slipCsv, slipFileName, slipLines, type Translate } from "./slip";

/** The slip as message, picture and spreadsheet. `heading` is the word for a slip. */
export function salarySlipShare(slip: Slip, heading: string, t: Translate): ShareSpec {
  const { name, phone } = slip.pay.member;
  const text = salarySlipText(slip);
  const file = slipFileName(slip);
  return {
    title: `${heading} · ${name}`,
    text,
    textHref: waLink(phone, text),
    csv: { filename: `${file}.csv`, content: slipCsv(slip, t) },
    imageNode: (
      <SlipCard name={name} month={monthLabel(slip.month)} businessName={employerOn(slip)} rows={slipLines(slip, t)} />
    ),
    imageName: `${file}.png`,
  };
}
