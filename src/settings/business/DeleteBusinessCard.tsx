import { Trash2 } from "lucide-react";
import { useEffect, useRef, useState } from "react";
import { Btn } from "@/kit/Btn";
import { Form, FormFoot } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { TextField } from "@/kit/TextField";
import { useT } from "@/language/useT";
import { platform, useBiz } from "@/store/useBiz";
import { cleanPin, PIN_OPEN, usesPass } from "@/vault/shared/ownerSecret";
import { CLOUD_COPY_KEPT } from "../shared/cloudCopyKept";
import { SettingCard } from "../shared/SettingCard";
import { UnsentNote } from "../shared/UnsentNote";

/** Takes the open business off this device. */
export function DeleteBusinessCard() {
  const t = useT();
  const [isAsking, setAsking] = useState(false);
  return (
    <SettingCard
      icon={<Trash2 />}
      isDangerous
      title={t("st_danger_zone")}
      sub="Delete the business you are in — useful for test or demo businesses created while exploring."
    >
      <Btn tone="danger" className="sm:justify-self-start" onClick={() => setAsking(true)}>
        Delete this business
      </Btn>
      {isAsking && <DeleteDialog onClose={() => setAsking(false)} />}
    </SettingCard>
  );
}

function DeleteDialog({ onClose }: { onClose: () => void }) {
  const name = useBiz((state) => state.business.name);
  const isOnly = useBiz((state) => state.businesses.length <= 1);
  const [secret, setSecret] = useState("");
  const [error, setError] = useState("");
  const [isChecking, setChecking] = useState(false);
  const isPassphrase = usesPass(platform.storage);
  const isOpen = useRef(false);
  useEffect(() => {
    isOpen.current = true;
    return () => void (isOpen.current = false);
  }, []);

  async function submit() {
    if (isChecking) return;
    if (!PIN_OPEN.test(secret)) return setError("Enter your 4–12 digit owner PIN.");
    setError("");
    setChecking(true);
    const { activeBizId, verifyOwnerPin, deleteBusiness } = useBiz.getState();
    const isOwner = await verifyOwnerPin(secret);
    // "Cancel" holds also while the PIN is being checked.
    if (!isOpen.current) return;
    setChecking(false);
    if (!isOwner) return setError("Wrong PIN.");
    onClose();
    if (activeBizId) deleteBusiness(activeBizId);
  }

  return (
    <Modal open title="Delete this business?" onClose={onClose}>
      <Form onSave={() => void submit()}>
        <b className="neg wrap-anywhere">{name || "This business"} will be removed from this device right now.</b>
        <ul className="grid list-disc gap-1 ps-5">
          <li>Bills, stock, staff and settings stored for this business are erased instantly.</li>
          <li>{CLOUD_COPY_KEPT}</li>
          {isOnly && <li>This is your only business — you will be asked to create a new one after this.</li>}
        </ul>
        <UnsentNote />
        <TextField
          label="Enter owner PIN to confirm"
          secret="hidden"
          inputMode={isPassphrase ? "text" : "numeric"}
          placeholder="••••"
          data-autofocus
          value={secret}
          onChange={setSecret}
          clean={(text) => cleanPin(text, isPassphrase)}
          error={error}
          // While the button is off, the form would not answer Enter.
          onKeyDown={(event) => event.key === "Enter" && secret.length < 4 && void submit()}
        />
        <FormFoot
          onCancel={onClose}
          tone="danger"
          label={isChecking ? "Deleting…" : "Delete forever"}
          disabled={isChecking || secret.length < 4}
        />
      </Form>
    </Modal>
  );
}
