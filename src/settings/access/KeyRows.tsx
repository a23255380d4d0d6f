import { Trash2 } from "lucide-react";
import { fmtDate } from "@/base/dates";
import { Btn } from "@/kit/Btn";
import { ErrorNote } from "@/kit/Note";
import { useT } from "@/language/useT";
import type { SiteKey } from "../shared/siteData";
import type { KeyList } from "./useWebsiteLink";

interface KeyRowsProps {
  list: KeyList;
  busy: boolean;
  onAsk: () => void;
  onRevoke: (key: SiteKey) => void;
}

const day = (timestamp: string) => fmtDate(timestamp.slice(0, 10));

function standing({ revokedAt, lastUsedAt, createdAt }: SiteKey) {
  if (revokedAt) return "Revoked";
  return lastUsedAt ? `Last used ${day(lastUsedAt)}` : `Created ${day(createdAt)}`;
}

/** The keys that the website has issued for this business, the revoked ones too. */
export function KeyRows({ list, busy, onAsk, onRevoke }: KeyRowsProps) {
  const t = useT();
  if (list === "loading") return <p className="muted">Loading keys…</p>;
  if (list === "unasked")
    return (
      <p className="muted">
        Cloud sync is off, so the website was not asked.{" "}
        <button type="button" className="link" onClick={onAsk}>
          Load keys
        </button>
      </p>
    );
  if ("error" in list) return <ErrorNote>{list.error}</ErrorNote>;
  if (list.keys.length === 0) return <p className="muted">No connection keys for this business yet.</p>;
  return (
    <ul className="rows border-y">
      {list.keys.map((key) => (
        <li key={key.id} className="row px-0">
          <span className="grow">
            <b className="cut block">{key.label || t("website")}</b>
            <span className="small flex flex-wrap gap-x-3">
              <span className="font-mono">{key.masked}</span>
              <span className={key.revokedAt && "neg"}>{standing(key)}</span>
            </span>
          </span>
          {!key.revokedAt && (
            <Btn tone="icon" aria-label="Revoke key" title="Revoke key" disabled={busy} onClick={() => onRevoke(key)}>
              <Trash2 />
            </Btn>
          )}
        </li>
      ))}
    </ul>
  );
}
