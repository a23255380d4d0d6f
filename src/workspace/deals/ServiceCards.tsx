import { Clock } from "lucide-react";
import { useState } from "react";
import { Btn } from "@/kit/Btn";
import { Card, SectionHead } from "@/kit/Card";
import { Money } from "@/kit/Money";
import { RowActions } from "@/kit/RecordRow";
import { useT } from "@/language/useT";
import type { Product } from "@/store/records/stock";
import { ServiceForm } from "./ServiceForm";

interface ServiceCardsProps {
  services: readonly Product[];
  onBill: (service: Product) => void;
}

/** The services of the business in a row, each one press away from its bill. */
export function ServiceCards({ services, onBill }: ServiceCardsProps) {
  const t = useT();
  const [form, setForm] = useState<{ service?: Product } | null>(null);
  const add = () => setForm({});

  return (
    <section>
      <SectionHead
        title="Your services"
        action={
          <button type="button" className="more" onClick={add}>
            + Add service
          </button>
        }
      />
      {services.length === 0 ? (
        <Card as="button" type="button" className="grid w-full gap-1 border-dashed hover:bg-soft" onClick={add}>
          <b>Add your first service</b>
          <span className="small">Bookings, bills and milestones auto-fill from here.</span>
        </Card>
      ) : (
        <ul className="strip" aria-label="Your services">
          {services.map((service) => (
            <Card as="li" key={service.id} pad="sm" className="grid w-52 flex-none grid-cols-1 grid-rows-[1fr] gap-2">
              <b className="line-clamp-4 wrap-anywhere">{service.name}</b>
              <p className="small flex items-center gap-1">
                <Clock className="i-s" />
                <span className="cut">{service.duration || "Flexible"}</span> ·{" "}
                <Money value={service.price} className="text-ink" />
              </p>
              <RowActions>
                <Btn tone="quiet" className="flex-1" onClick={() => onBill(service)}>
                  Bill
                </Btn>
                <Btn tone="quiet" className="flex-1" onClick={() => setForm({ service })}>
                  {t("edit")}
                </Btn>
              </RowActions>
            </Card>
          ))}
        </ul>
      )}
      {form && <ServiceForm service={form.service} onClose={() => setForm(null)} />}
    </section>
  );
}
