import { type ReactNode, useMemo } from "react";
import { inOneLine } from "@/base/dotted";
import { inr } from "@/base/money";
import { phoneDigits } from "@/base/phones";
import { HALF_TYPED } from "@/base/typed";
import { PressButtons } from "@/kit/Choice";
import { DateField } from "@/kit/DateField";
import { Field } from "@/kit/Field";
import { Form, FormFoot, FormGrid, FormSection } from "@/kit/Form";
import { HelpTip } from "@/kit/HelpTip";
import { Modal } from "@/kit/Modal";
import { NumberField } from "@/kit/NumberInput";
import { PhoneField } from "@/kit/PhoneInput";
import { Select } from "@/kit/Select";
import { TextField } from "@/kit/TextField";
import { useBooking } from "@/kit/useBooking";
import type { Drafting } from "@/kit/useDraft";
import { useT } from "@/language/useT";
import { mayOpen } from "@/navigation/routePermissions";
import type { Product } from "@/store/records/stock";
import { useBiz } from "@/store/useBiz";
import { type BookingDraft, bookingOf, NO_CLIENT } from "./bookings";
import { kindOf, KINDS } from "./kinds";

/** The form for a new booking. Its draft is the page's, so closing it loses nothing. */
export function BookingForm({ form, onClose }: { form: Drafting<BookingDraft>; onClose: () => void }) {
  const t = useT();
  const { draft, field, change } = form;
  const products = useBiz((state) => state.products);
  const services = useMemo(() => products.filter(({ kind }) => kind === "service"), [products]);
  const booking = bookingOf(draft, services, t(kindOf(draft)!.label));
  const { book, busy } = useBooking();

  const save = () =>
    book({
      write() {
        if (booking) useBiz.getState().addAppointment(booking);
        return booking;
      },
      close() {
        change(NO_CLIENT);
        onClose();
      },
    });

  const kinds = KINDS.map(({ id, label, hint, Icon }) => ({
    value: id,
    label: t(label),
    icon: <Icon />,
    title: `${t(label)} — ${t(hint)}`,
  }));
  const day = draft.date === HALF_TYPED ? "" : draft.date;
  return (
    <Modal open onClose={() => busy || onClose()} title={t("ap_new")} size="lg">
      <Form onSave={save}>
        <Part title="Appointment Type">
          <div className="span-all text-center max-sm:*:grid-cols-3">
            <PressButtons options={kinds} {...field("kind")} />
          </div>
        </Part>
        <Part title="Schedule & Timing">
          <DateField label="Booking Date" optional {...field("date")} />
          <TextField label="Time Slot" type="time" {...field("time")} />
        </Part>
        <Part title="Client Information">
          <TextField label="Client Name *" className="span-all" data-autofocus {...field("client")} />
          <PhoneField
            label={t("ap_phone_reminder")}
            className="span-long"
            placeholder="10-digit number"
            reads={phoneDigits}
            {...field("phone")}
          />
          <TextField label={t("ap_email_reminder")} type="email" className="span-long" {...field("email")} />
        </Part>
        <Part title="Service & Charges">
          {draft.kind === "service" ? (
            <ServiceFields form={form} services={services} />
          ) : (
            <>
              <TextField
                label={t("ap_place_link")}
                placeholder={draft.kind === "call" ? t("ap_meet_link") : "e.g. Shop 12, MG Road"}
                {...field("place")}
              />
              <NumberField label={t("ap_amount_optional")} placeholder="0" {...field("amount")} />
            </>
          )}
          <TextField
            label={t("ap_note_optional")}
            className="span-all"
            placeholder={t("ap_note_ph")}
            {...field("note")}
          />
        </Part>
        <FormFoot label={`Confirm Booking · ${day} ${draft.time}`} disabled={!booking} busy={busy} />
      </Form>
    </Modal>
  );
}

function Part({ title, children }: { title: string; children: ReactNode }) {
  return (
    <FormSection title={title}>
      <FormGrid>{children}</FormGrid>
    </FormSection>
  );
}

function ServiceFields({ form: { draft, field }, services }: { form: Drafting<BookingDraft>; services: Product[] }) {
  const t = useT();
  const mayAddServices = useBiz(({ business, session }) => business.sells !== "products" && mayOpen(session, "/deals"));
  const options = services.map(({ id, name, price, duration }) => ({
    value: id,
    label: inOneLine(name, inr(price), duration),
  }));
  const tip = (
    <HelpTip text={t("ap_pick_service")} hi="अपनी Services सूची से चुनें — कीमत अपने आप भर जाएगी। या नीचे खुद लिखें।" />
  );
  return (
    <>
      <Field label={<>Select Service {tip}</>} className="span-all">
        <Select options={[{ value: "", label: t("ap_manual_entry") }, ...options]} {...field("serviceId")} />
      </Field>
      {mayAddServices && services.length === 0 && (
        <p className="hint span-all">Your list is empty. Add services under More → Deals.</p>
      )}
      {!services.some(({ id }) => id === draft.serviceId) && (
        <>
          <TextField label={t("ap_service_name")} placeholder="e.g. Haircut" {...field("serviceName")} />
          <NumberField label={t("ap_charge_rupee")} placeholder="0" {...field("amount")} />
        </>
      )}
    </>
  );
}
