import { useEffect, useRef, useState } from "react";
import { faultIn, numberOf, type Typed } from "@/base/figures";
import { Btn } from "@/kit/Btn";
import { SectionHead } from "@/kit/Card";
import { Form } from "@/kit/Form";
import { NumberInput } from "@/kit/NumberInput";
import { TextInput } from "@/kit/TextField";
import { useT } from "@/language/useT";
import { lookupBarcode } from "@/store/stock/findProducts";
import type { NewProduct } from "@/store/stock/productActions";
import { itemForCode } from "./tally";

interface UnknownCodesProps {
  reads: ReadonlyMap<string, number>;
  onAdd: (code: string, item: NewProduct) => void;
}

/** The codes that no item has. Each can become an item on the spot. */
export function UnknownCodes({ reads, onAdd }: UnknownCodesProps) {
  const t = useT();
  const [adding, setAdding] = useState<string>();
  if (adding !== undefined && !reads.has(adding)) setAdding(undefined);
  if (reads.size === 0) return null;

  return (
    <section className="rounded-lg bg-soft px-3 py-2 [&>.head]:mb-0">
      <SectionHead title="Not in your items" />
      <ul className="-mx-1 max-h-[30dvh] overflow-y-auto px-1">
        {[...reads].map(([code, times]) => (
          <li key={code}>
            <div className="flex min-h-(--control) items-center gap-2">
              <code className="cut">{code}</code>
              <b className="flex-1">×{times}</b>
              {code !== adding && (
                <Btn tone="quiet" className="font-semibold text-accent" onClick={() => setAdding(code)}>
                  {t("ed_add_item")}
                </Btn>
              )}
            </div>
            {code === adding && <QuickAdd code={code} onAdd={(item) => onAdd(code, item)} />}
          </li>
        ))}
      </ul>
    </section>
  );
}

function QuickAdd({ code, onAdd }: { code: string; onAdd: (item: NewProduct) => void }) {
  const t = useT();
  const [name, setName] = useState("");
  const [price, setPrice] = useState<Typed>();
  const nameField = useRef<HTMLInputElement>(null);
  const fault = faultIn(price);

  useEffect(() => {
    nameField.current?.focus();
    void lookupBarcode(code).then((hit) => {
      if (hit) setName((typed) => typed || [hit.brand, hit.name, hit.quantity].filter(Boolean).join(" "));
    });
  }, [code]);

  return (
    <Form className="flex-row flex-wrap gap-2 pb-2" onSave={() => onAdd(itemForCode(code, name, numberOf(price)))}>
      <TextInput ref={nameField} aria-label="Item name" placeholder="Item name" value={name} onChange={setName} />
      <NumberInput
        className="w-0 flex-1"
        label="Sale price"
        placeholder="Sale price"
        value={price}
        onChange={setPrice}
      />
      <Btn type="submit" tone="ghost" disabled={!name.trim() || fault !== ""}>
        {t("add")}
      </Btn>
      {fault && (
        <p className="error w-full" role="alert">
          {fault}
        </p>
      )}
    </Form>
  );
}
