import { memo, useState } from "react";
import { todayISO } from "@/base/dates";
import { Btn } from "@/kit/Btn";
import { PageList } from "@/kit/PageList";
import { useBooking } from "@/kit/useBooking";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { PlaceRow } from "./PlaceRow";
import { type FoundPlace, leadOf } from "./places";
import { reveal } from "./reveal";

interface FoundPlacesProps {
  places: readonly FoundPlace[];
  /** The place around which they were searched for. */
  around: string;
}

/** The results of one search, of which the selected ones become leads. */
export const FoundPlaces = memo(function FoundPlaces({ places, around }: FoundPlacesProps) {
  const t = useT();
  const { book, busy } = useBooking();
  const [selected, setSelected] = useState<ReadonlySet<FoundPlace>>(new Set());
  const [added, setAdded] = useState(0);

  function toggle(place: FoundPlace) {
    const next = new Set(selected);
    if (!next.delete(place)) next.add(place);
    setSelected(next);
  }

  const addSelected = () =>
    book({
      write() {
        const chosen = places.filter((place) => selected.has(place));
        for (const place of chosen) useBiz.getState().crmAdd("leads", leadOf(place, around, todayISO()));
        return chosen.length;
      },
      reset: () => setSelected(new Set()),
      stored: setAdded,
    });

  return (
    <>
      <div ref={reveal} className="flex scroll-mb-64 flex-wrap items-center gap-x-4 gap-y-2">
        <p className="min-w-0 grow max-sm:basis-full">
          <b>
            {places.length} {t("lf_found")}
          </b>{" "}
          <span className="text-muted">· {around}</span>
        </p>
        <button type="button" className="more" onClick={() => setSelected(new Set(places))}>
          {t("lf_select_all")}
        </button>
        <Btn tone="green" className="ms-auto" disabled={selected.size === 0} busy={busy} onClick={addSelected}>
          {t("lf_add")} ({selected.size})
        </Btn>
      </div>
      {added > 0 && (
        <output className="font-semibold text-pos">
          {added} {t("lf_added")}
        </output>
      )}
      <PageList items={places} keyOf={(place) => place.key} label="Places found" rowHeights={[100, 84]}>
        {(place) => <PlaceRow place={place} isSelected={selected.has(place)} onToggle={() => toggle(place)} />}
      </PageList>
    </>
  );
});
