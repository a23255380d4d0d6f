import { useState } from "react";
import { PageHead } from "@/kit/PageHead";
import { ListTools } from "@/kit/PageList";
import { Segmented } from "@/kit/Segmented";
import { named } from "@/language/named";
import { useT } from "@/language/useT";
import { BillingTab } from "./BillingTab";
import { FurtherCalculators } from "./FurtherCalculators";
import { GstDiscountCard } from "./GstDiscountCard";
import { GstTab } from "./GstTab";
import { OPENING_PAD } from "./pad";
import { TapeList, TapeTab } from "./TapeList";
import "./calculator.css";

const TABS = [
  { value: "bill", label: "ca_billing" },
  { value: "gst", label: "GST & Discount" },
  { value: "tape", label: "ca_tape" },
] as const;

/** The page /calculator. It reads and writes nothing of the books, and forgets everything when it is left. */
export function CalculatorPage() {
  const t = useT();
  const [pad, change] = useState(OPENING_PAD);

  return (
    <>
      <PageHead
        title={t("ca_title")}
        sub="Bill a customer, work out the change, split the GST — without looking at the screen."
      />
      <ListTools>
        <Segmented
          label={t("calculator")}
          options={named(TABS, t)}
          value={pad.tab}
          onChange={(tab) => change((now) => ({ ...now, tab }))}
        />
      </ListTools>
      <div className="grid items-start gap-4 sm:grid-cols-2">
        {pad.tab === "bill" && <BillingTab pad={pad} change={change} />}
        {pad.tab === "gst" && <GstTab pad={pad} change={change} />}
        {pad.tab === "tape" ? (
          <TapeTab tape={pad.tape} change={change} />
        ) : (
          <div className="grid min-w-0 gap-4">
            {pad.tab === "bill" && <TapeList tape={pad.tape} change={change} />}
            <GstDiscountCard terms={pad.terms} change={change} />
          </div>
        )}
      </div>
      <FurtherCalculators />
    </>
  );
}
