import { useEffect, useEffectEvent, useState } from "react";
import { useT } from "@/language/useT";
import { reasonOf, type UpdateOffer, updater } from "../shared/updater";

/** Asks the update server when the page opens, and again on `check`. A failed check leaves the earlier offer. */
export function useUpdateCheck() {
  const t = useT();
  const [found, setFound] = useState({
    offer: null as UpdateOffer | null,
    error: "",
    checking: updater.hasUpdateServer,
  });

  const ask = () =>
    updater.findUpdate(t).then(
      (offer) => setFound({ offer, error: "", checking: false }),
      (failure: unknown) => setFound(({ offer }) => ({ offer, error: reasonOf(failure), checking: false })),
    );
  const askAtOpening = useEffectEvent(ask);
  useEffect(() => {
    if (updater.hasUpdateServer) void askAtOpening();
  }, []);

  function check() {
    setFound(({ offer }) => ({ offer, error: "", checking: true }));
    void ask();
  }
  return { ...found, check };
}
