import { useEffect, useState } from "react";
import { ConfirmDialog } from "@/kit/ConfirmDialog";
import { useT } from "@/language/useT";
import { turnFingerprintOn } from "@/settings/shared/turnFingerprintOn";
import { useBiz } from "@/store/useBiz";

const { fingerprint } = useBiz;

/** Asks the owner once, right after he typed his PIN, whether his finger shall open the app from now on. */
export function FingerprintOffer() {
  const t = useT();
  const [isOpen, setOpen] = useState(false);
  const [isBusy, setBusy] = useState(false);

  useEffect(() => {
    if (!fingerprint.takeOffer()) return;
    void fingerprint.bioAvailable().then((isThere) => (isThere ? setOpen(true) : fingerprint.markAsked()));
  }, []);

  function close() {
    fingerprint.markAsked();
    setOpen(false);
  }

  async function accept() {
    setBusy(true);
    await turnFingerprintOn(t);
    setBusy(false);
    close();
  }

  return (
    <ConfirmDialog
      open={isOpen}
      busy={isBusy}
      title={t("bio_offer_title")}
      body={t("bio_offer_body")}
      confirmLabel={t("bio_offer_yes")}
      cancelLabel={t("bio_offer_no")}
      onConfirm={() => void accept()}
      onClose={close}
    />
  );
}
