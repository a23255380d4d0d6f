import { Phone } from "lucide-react";
import { SectionHead } from "@/kit/Card";
import { useT } from "@/language/useT";
import type { Product } from "@/store/records/stock";

/** Who an item comes from, a tap away from a call. */
export function SupplierLine({ item: { supplier, supplierPhone } }: { item: Product }) {
  const t = useT();
  return (
    <section>
      <SectionHead title={t("dt_supplier")} />
      {supplier || supplierPhone ? (
        <p className="flex flex-wrap items-center justify-between gap-2">
          <b className="font-semibold">{supplier || t("dt_supplier_unnamed")}</b>
          {supplierPhone && (
            <a className="link inline-flex items-center gap-2 py-1" href={`tel:${supplierPhone.replace(/\s/g, "")}`}>
              <Phone className="i-s" />
              {supplierPhone}
            </a>
          )}
        </p>
      ) : (
        <p className="small">{t("dt_no_supplier")}</p>
      )}
    </section>
  );
}
