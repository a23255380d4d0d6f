import { MapPin, Trash2 } from "lucide-react";
import { useState } from "react";
import { Btn } from "@/kit/Btn";
import { useT } from "@/language/useT";
import type { Branch } from "@/store/records/business";
import { useBiz } from "@/store/useBiz";
import { SettingCard } from "../shared/SettingCard";
import { BranchForm } from "./BranchForm";

const addressOf = ({ addrLine, city, state, pin }: Branch) => [addrLine, city, state, pin].filter(Boolean).join(", ");

/** The outlets of a business with more than one. */
export function BranchesCard() {
  const t = useT();
  const branches = useBiz((state) => state.business.branches) ?? [];
  const setBusiness = useBiz((state) => state.setBusiness);
  const [isAdding, setAdding] = useState(false);

  return (
    <SettingCard
      icon={<MapPin />}
      title={`Branches (${branches.length})`}
      sub={branches.length === 0 && "Single location? Nothing to do. Multi-branch? Add each shop here."}
      action={
        <button type="button" className="more" aria-expanded={isAdding} onClick={() => setAdding(!isAdding)}>
          + Add branch
        </button>
      }
    >
      {branches.length > 0 && (
        <ul className="rows profile-list">
          {branches.map((branch) => (
            <li key={branch.id} className="row">
              <span className="grow wrap-anywhere">
                <b className="block">{branch.name}</b>
                <span className="small">{addressOf(branch) || t("au_no_address")}</span>
              </span>
              <Btn
                tone="icon"
                aria-label="Delete branch"
                onClick={() => setBusiness({ branches: branches.filter(({ id }) => id !== branch.id) })}
              >
                <Trash2 />
              </Btn>
            </li>
          ))}
        </ul>
      )}
      <BranchForm
        open={isAdding}
        onAdd={(branch) => {
          setBusiness({ branches: [...branches, branch] });
          setAdding(false);
        }}
      />
    </SettingCard>
  );
}
