import { CloudDownload } from "lucide-react";
import { useEffect } from "react";
import { Btn } from "@/kit/Btn";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";

interface CloudBusinessesProps {
  uid: string;
  /** The business that is being opened or downloaded. */
  busyId: string | null;
  onDownload: (id: string) => void;
}

/** The businesses of the cloud account that this device does not have. */
export function CloudBusinesses({ uid, busyId, onDownload }: CloudBusinessesProps) {
  const t = useT();
  const businesses = useBiz((state) => state.businesses);
  const cloudBiz = useBiz((state) => state.cloudBiz);
  const fetchCloudIndex = useBiz((state) => state.fetchCloudIndex);
  useEffect(() => void fetchCloudIndex(uid), [fetchCloudIndex, uid]);

  const missing = cloudBiz.filter((entry) => !businesses.some(({ id }) => id === entry.id));
  if (missing.length === 0) return null;
  return (
    <section className="grid gap-3">
      <h2 className="cap">{t("bs_cloud")}</h2>
      <ul className="grid gap-3">
        {missing.map(({ id, name }) => (
          <li key={id} className="card flex min-w-0 items-center gap-3 border-dashed">
            <span className="grid min-w-0 grow">
              <b className="cut text-md">{name || t("db_my_business")}</b>
              <span className="small">{t("bs_cloud_avail")}</span>
            </span>
            <Btn aria-label={`Download ${name}`} disabled={busyId !== null} onClick={() => onDownload(id)}>
              <CloudDownload />
              {busyId === id ? "…" : t("download")}
            </Btn>
          </li>
        ))}
      </ul>
    </section>
  );
}
