import { ChevronDown, Printer, RefreshCw, ScanBarcode, Trash2, X } from "lucide-react";
import { BrandMark } from "../BrandMark";
import { Btn } from "../Btn";
import { Logo } from "../Logo";
import { Money } from "../Money";
import { ProductThumb } from "../ProductThumb";
import { Line, Section } from "./Section";
import type { Samples } from "./samples";

const COLOURS = [
  "paper surface soft soft-2 line line-2",
  "ink ink-2 muted fill feature accent accent-mark accent-soft",
  "pos pos-soft neg neg-soft warn warn-soft info info-soft gold gold-soft gold-mark",
  "chart-1 chart-2 chart-3 chart-4 chart-5 chart-6",
].map((line) => line.split(" "));

/** Colours, type, money, pictures and buttons. */
export function Basics({ say }: { say: Samples }) {
  const tones = [
    ["primary", say.save],
    ["ghost", say.receipt],
    ["danger", say.deleteSale],
    ["green", say.receive],
    ["quiet", say.print],
  ] as const;

  return (
    <>
      <Section
        title="Colour"
        sub="One accent: where you are and what you can press. Green, red, amber, blue and gold carry meaning only."
      >
        {COLOURS.map((line) => (
          <div key={line[0]} className="flex flex-wrap gap-3">
            {line.map((name) => (
              <span key={name} className="grid w-[4.4rem] gap-1 text-cap text-muted">
                <i className="h-9 rounded-md border" style={{ background: `var(--${name})` }} />
                {name}
              </span>
            ))}
          </div>
        ))}
      </Section>

      <Section
        title="Type and money"
        sub="Digits of equal width everywhere. In large figures the sign and the paise step back."
      >
        <Line name='Money size="xl"'>
          <Money value={486250} size="xl" />
          <Money value={-46740.5} size="xl" invade />
        </Line>
        <Line name='Money size="lg"'>
          <Money value={43377.3} size="lg" />
          <Money value={61480} size="lg" className="pos" />
          <Money value={312940} size="lg" className="gold" />
        </Line>
        <Line name="Money">
          <Money value={1234567} />
          <Money value={1234.5} />
          <Money value={-2850} invade />
        </Line>
        <Line name="text-xl">
          <b className="text-xl">{say.invoices}</b>
        </Line>
        <Line name="title">
          <b className="title">{say.lowStock}</b>
        </Line>
        <Line name="text, small, cap">
          <span>{say.noInvoicesSub}</span>
          <span className="small">17 Jul 2026 · {say.items}</span>
          <span className="cap">{say.balance}</span>
        </Line>
      </Section>

      <Section title="Pictures" sub="The mark of the product, and an item that has no photo.">
        <Line name="Logo, BrandMark">
          <Logo alt="" />
          <b className="title">
            <BrandMark afterLogo />
          </b>
        </Line>
        <Line name="ProductThumb">
          <ProductThumb />
        </Line>
      </Section>

      <Section title="Buttons" sub="As it stands, hover, focus, disabled, busy. One filled button on a screen.">
        {tones.map(([tone, text]) => (
          <Line key={tone} name={`Btn tone="${tone}"`}>
            {["", "is-hover", "is-focus"].map((state) => (
              <Btn key={state} tone={tone} className={state}>
                {tone === "quiet" && <Printer />}
                {text}
              </Btn>
            ))}
            <Btn tone={tone} disabled>
              {text}
            </Btn>
            <Btn tone={tone} disabled>
              <RefreshCw className="spin" />
              {text}
            </Btn>
          </Line>
        ))}
        <Line name='Btn tone="icon"'>
          <Btn tone="icon" aria-label="Close">
            <X />
          </Btn>
          <Btn tone="icon" aria-label="Scan" className="is-hover">
            <ScanBarcode />
          </Btn>
          <Btn tone="icon" aria-label="More" className="is-focus">
            <ChevronDown />
          </Btn>
          <Btn tone="icon" aria-label="Remove" disabled>
            <Trash2 />
          </Btn>
        </Line>
      </Section>
    </>
  );
}
