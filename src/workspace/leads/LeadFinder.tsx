import { ChevronRight, MapPin, Search } from "lucide-react";
import { useState } from "react";
import { useStore } from "zustand";
import { Btn } from "@/kit/Btn";
import { Card, SectionHead } from "@/kit/Card";
import { Empty } from "@/kit/Empty";
import { WarnNote } from "@/kit/Note";
import { PageHead } from "@/kit/PageHead";
import { Row } from "@/kit/Row";
import { useDraft } from "@/kit/useDraft";
import { useT } from "@/language/useT";
import { platform } from "@/store/useBiz";
import { categoriesOf } from "./categories";
import { FoundPlaces } from "./FoundPlaces";
import { createLeadSearch } from "./leadSearch";
import type { PlaceCandidate } from "./places";
import type { Wish } from "./recentSearches";
import { reveal } from "./reveal";
import { WishCard } from "./WishCard";

const FIRST_WISH: Wish = { area: "", city: "", cats: ["salon"], radius: "5" };

/** The page /lead-finder: businesses near a place, from the open map, to be saved as leads. */
export function LeadFinder() {
  const t = useT();
  const wish = useDraft(FIRST_WISH);
  const [searches] = useState(() => createLeadSearch(platform));
  const { status, error, choices, around, results, recent, search, pick } = useStore(searches);
  const searchTyped = () => void search(wish.draft);

  function repeat({ area, city, cats, radius }: Wish) {
    const known = categoriesOf(cats).map(({ id }) => id);
    if (status || known.length === 0) return;
    const again = { area, city, cats: known, radius };
    wish.change(again);
    void search(again);
  }

  return (
    <>
      <PageHead
        title={t("pg_leads")}
        sub={t("lf_sub")}
        action={
          <Btn icon={<Search />} disabled={Boolean(status)} onClick={searchTyped}>
            {status ? "…" : t("search")}
          </Btn>
        }
      />
      <WishCard wish={wish} recent={recent} onRepeat={repeat} onSearch={searchTyped} />
      {choices.length > 0 && <Choices choices={choices} onPick={(place) => void pick(wish.draft, place)} />}
      {status && (
        <output ref={reveal} className="scroll-mb-20 font-semibold text-pos">
          {status(t)}
        </output>
      )}
      {error && (
        <div ref={reveal} role="alert" className="scroll-mb-20">
          <WarnNote>{error(t)}</WarnNote>
        </div>
      )}
      {results.length > 0 && <FoundPlaces places={results} around={around} />}
      {results.length === 0 && !status && !error && (
        <Empty
          icon={<MapPin />}
          title={t("lf_empty_t")}
          sub={t("lf_empty_s")}
          action={<span className="small">{t("lf_src")}</span>}
        />
      )}
    </>
  );
}

function Choices({ choices, onPick }: { choices: readonly PlaceCandidate[]; onPick: (place: PlaceCandidate) => void }) {
  return (
    <Card ref={reveal} pad="none" className="scroll-mb-20">
      <SectionHead title="Kaunsi jagah? / Pick the exact place:" />
      <ul className="rows">
        {choices.map((place) => (
          <li key={Object.values(place).join()}>
            <Row
              as="button"
              title={place.label}
              sub={place.detail}
              end={<ChevronRight />}
              onClick={() => onPick(place)}
            />
          </li>
        ))}
      </ul>
    </Card>
  );
}
