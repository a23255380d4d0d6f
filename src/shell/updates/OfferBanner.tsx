import "../shell.css";
import { ArrowUp } from "lucide-react";
import { useStore } from "zustand";
import { Btn } from "@/kit/Btn";
import { Check } from "@/kit/Switch";
import { useT } from "@/language/useT";
import { DownloadProgress } from "@/settings/shared/DownloadProgress";
import {
  type UpdateOffer,
  updater,
  type UpdaterState,
  useAutoUpdate,
  useUpdaterState,
} from "@/settings/shared/updater";
import { updateNotice } from "./appNotice";

const TEXT = "min-w-0 flex-1 basis-56 wrap-anywhere";
const BUTTONS = "ms-auto flex flex-wrap items-center justify-end gap-2";

/** Offers the update that was found at the start, and then shows how far it has come. */
export function OfferBanner() {
  const t = useT();
  const offer = useStore(updateNotice.held);
  const state = useUpdaterState();
  if (!offer) return null;
  return (
    <section className="banner flex-wrap gap-2" aria-label={t("upd_banner_title")}>
      {state.phase === "idle" ? <Offer offer={offer} /> : <Progress offer={offer} state={state} />}
    </section>
  );
}

function Offer({ offer }: { offer: UpdateOffer }) {
  const t = useT();
  const auto = useAutoUpdate();
  return (
    <>
      <div className={TEXT}>
        <p>
          <ArrowUp className="i-s me-1 inline align-text-bottom" />
          <b>
            {t("upd_banner_title")} {offer.tag}
          </b>{" "}
          · {t("upd_installed")} {updater.installedVer()}
        </p>
        <p className="small line-clamp-2">{offer.note ?? t("upd_note")}</p>
      </div>
      <Check on={auto.on} onChange={auto.set}>
        {t("upd_auto")}
      </Check>
      <div className={BUTTONS}>
        <Btn tone="quiet" onClick={updateNotice.putOff}>
          {t("shell_later")}
        </Btn>
        <Btn onClick={() => void updateNotice.updateNow()}>{t("upd_update_now")}</Btn>
      </div>
    </>
  );
}

function Progress({ offer, state }: { offer: UpdateOffer; state: UpdaterState }) {
  const t = useT();
  const { phase } = state;
  const link = updater.linkTo(offer);
  return (
    <>
      <div className={TEXT}>
        {phase === "downloading" ? (
          <DownloadProgress state={state} />
        ) : (
          <output>{state.error || state.message || t("upd_working")}</output>
        )}
      </div>
      <div className={BUTTONS}>
        {phase !== "installing" && (
          <Btn tone="quiet" onClick={updater.reset}>
            {t("shell_later")}
          </Btn>
        )}
        {phase === "error" && link && (
          <Btn tone="ghost" onClick={() => void updater.openUpdateUrl(link)}>
            Download installer
          </Btn>
        )}
        {phase === "error" && <Btn onClick={() => void updateNotice.updateNow()}>{t("upd_retry")}</Btn>}
        {phase === "ready" && (
          <Btn onClick={() => void updater.applyUpdate(t)}>
            {t(state.silentInstall ? "upd_install_restart" : "upd_open_installer")}
          </Btn>
        )}
      </div>
    </>
  );
}
