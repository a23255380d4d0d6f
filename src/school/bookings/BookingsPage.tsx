import { CalendarClock, Plus } from "lucide-react";
import { useMemo, useState } from "react";
import { idOf } from "@/base/lists";
import { Btn } from "@/kit/Btn";
import { Empty } from "@/kit/Empty";
import { PageHead } from "@/kit/PageHead";
import { ListTools, PageList } from "@/kit/PageList";
import { Segmented } from "@/kit/Segmented";
import { toast } from "@/kit/Toaster";
import { Unsaved } from "@/kit/Unsaved";
import { useBooking, useHeld } from "@/kit/useBooking";
import { useDraft } from "@/kit/useDraft";
import { useNewDay } from "@/kit/useNewDay";
import { useToday } from "@/kit/useToday";
import { fill } from "@/language/fill";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { BookingForm } from "./BookingForm";
import { BookingRow } from "./BookingRow";
import { bookingsIn, type BookingTab, firstDraft, NO_CLIENT } from "./bookings";

/** The page /appointments: who comes when, from the booking to the bill. */
export function BookingsPage() {
  const t = useT();
  const today = useToday();
  const [tab, setTab] = useState<BookingTab>("upcoming");
  const [isAdding, setAdding] = useState(false);
  const form = useDraft(firstDraft(today));
  const { date, client } = form.draft;
  useNewDay({ date, isBegun: client.trim() !== "" }, (date) => form.change({ date }));
  const { book, busy } = useBooking();
  // A billed booking leaves the list only when its sale is on the disk.
  const bookings = useHeld(
    useBiz((state) => state.appointments),
    busy,
  );
  const upcoming = useMemo(() => bookingsIn("upcoming", bookings, today), [bookings, today]);
  const shown = useMemo(
    () => (tab === "upcoming" ? upcoming : bookingsIn(tab, bookings, today)),
    [tab, upcoming, bookings, today],
  );

  const bill = (id: string) =>
    book({ write: () => useBiz.getState().billAppointment(id), stored: () => toast(t("pos_saved")) });

  function addForToday() {
    // A booking that was put aside keeps its day.
    if (!client.trim() || date < today) form.change({ date: today });
    setAdding(true);
  }

  const nothingToCome = (
    <Empty
      icon={<CalendarClock />}
      title={t("ap_none_upcoming")}
      sub={t("ap_title_long")}
      action={
        <Btn tone="ghost" onClick={() => setAdding(true)}>
          + {t("ap_new")}
        </Btn>
      }
    />
  );
  return (
    <>
      <PageHead
        title={t("ap_title")}
        sub={fill(t("ap_upcoming_sub"), { n: upcoming.length })}
        action={
          <Btn onClick={addForToday}>
            <Plus />
            {t("ap_new")}
          </Btn>
        }
      />
      <ListTools>
        <Segmented
          label={t("ap_title")}
          value={tab}
          onChange={setTab}
          options={[
            { value: "upcoming", label: t("ap_tab_upcoming") },
            { value: "done", label: t("ap_tab_done") },
            { value: "old", label: t("ap_status_old") },
          ]}
        />
      </ListTools>
      <PageList
        label={t("ap_title")}
        items={shown}
        keyOf={idOf}
        rowHeights={[170, 110]}
        empty={tab === "upcoming" ? nothingToCome : <Empty title={t("ap_nothing_here")} />}
      >
        {(booking) => <BookingRow booking={booking} isBilling={busy} onBill={() => bill(booking.id)} />}
      </PageList>
      <Unsaved draft={form.draft} saved={{ ...form.draft, ...NO_CLIENT }} question="Discard this booking?" />
      {isAdding && <BookingForm form={form} onClose={() => setAdding(false)} />}
    </>
  );
}
