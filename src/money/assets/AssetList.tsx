import { useState } from "react";
import { todayISO } from "@/base/dates";
import { byText, idOf } from "@/base/lists";
import { wholeRupees } from "@/base/money";
import { Chip } from "@/kit/Chip";
import { Empty } from "@/kit/Empty";
import { ListTools, PageList } from "@/kit/PageList";
import { Row } from "@/kit/Row";
import { Select } from "@/kit/Select";
import { useT } from "@/language/useT";
import { bookValue } from "@/store/assets/depreciation";
import type { Asset } from "@/store/records/money";
import { boughtLine, categoryOf, categoryOptions } from "./assetTexts";

const STATUSES = ["active", "sold", "scrapped"] as const;
const CAPTIONS = { active: "as_value_now", sold: "as_sale_amount", scrapped: "as_st_scrapped" } as const;

/** The assets of one status and type, the latest bought first. */
export function AssetList({ assets, onOpen }: { assets: readonly Asset[]; onOpen: (asset: Asset) => void }) {
  const t = useT();
  const [status, setStatus] = useState<Asset["status"]>("active");
  const [category, setCategory] = useState("");
  const having = (wanted: Asset["status"]) => assets.filter((asset) => asset.status === wanted);
  const shown = having(status)
    .filter((asset) => !category || categoryOf(asset) === category)
    .sort((a, b) => byText(b.boughtOn, a.boughtOn));

  return (
    <>
      <ListTools>
        {STATUSES.map((each) => (
          <Chip key={each} active={each === status} onClick={() => setStatus(each)}>
            {`${t(`as_st_${each}`)} (${having(each).length})`}
          </Chip>
        ))}
        <Select
          aria-label={t("as_category")}
          className="w-full sm:ms-auto sm:w-44"
          value={category}
          onChange={setCategory}
          options={[{ value: "", label: t("as_all") }, ...categoryOptions(t)]}
        />
      </ListTools>
      <PageList items={shown} keyOf={idOf} label={t("as_title")} empty={<Empty title={t("as_none_here")} />}>
        {(asset) => (
          <Row
            as="button"
            onClick={() => onOpen(asset)}
            title={asset.name}
            sub={<span className="whitespace-normal">{boughtLine(asset, t)}</span>}
            end={
              <>
                <b className="money block">
                  {wholeRupees(status === "active" ? bookValue(asset, todayISO()) : (asset.saleAmount ?? 0))}
                </b>
                <span className="small">{t(CAPTIONS[status])}</span>
              </>
            }
          />
        )}
      </PageList>
    </>
  );
}
