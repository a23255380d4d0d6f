import { Fingerprint } from "lucide-react";
import { useEffect, useState } from "react";
import { Btn } from "@/kit/Btn";
import { onFirstClick } from "@/kit/onFirstClick";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { SettingCard } from "../shared/SettingCard";
import { turnFingerprintOn } from "../shared/turnFingerprintOn";

const { fingerprint } = useBiz;

/** Turns opening by fingerprint on and off, on a phone that has a sensor. */
export function FingerprintCard() {
  const t = useT();
  const [isAvailable, setAvailable] = useState(false);
  const [isOn, setOn] = useState(fingerprint.bioOn);
  const [isWorking, setWorking] = useState(false);
  useEffect(() => void fingerprint.bioAvailable().then(setAvailable), []);
  if (!isAvailable) return null;

  async function flip() {
    setWorking(true);
    await (isOn ? fingerprint.bioDisable() : turnFingerprintOn(t));
    setOn(fingerprint.bioOn());
    setWorking(false);
  }

  return (
    <SettingCard icon={<Fingerprint />} title={t("bio_settings_title")} sub={t("bio_settings_sub")}>
      <Btn
        tone={isOn ? "ghost" : "primary"}
        className="sm:justify-self-start"
        disabled={isWorking}
        onClick={onFirstClick(() => void flip())}
      >
        {t(isOn ? "bio_turn_off" : "bio_turn_on")}
      </Btn>
    </SettingCard>
  );
}
