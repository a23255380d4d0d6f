/*
 * Lists the businesses found in the cloud and restores all of them with a single secret, a PIN or
 * a password. Submitting runs `restoreAllFromCloud` inside `useAttempt`, and the text which that
 * task returns is the message to show, empty for none. The parent decides what follows when
 * nothing is left to restore, or when the user checks again or starts fresh.
 */
import { useState } from "react";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { Field } from "@/kit/Field";
import { Row } from "@/kit/Row";
import { takeFocus } from "@/kit/takeFocus";
import { platform, useBiz } from "@/store/useBiz";
import { cleanPin, setUsesPass, usesPass } from "@/vault/shared/ownerSecret";
import { DoorCard, DoorForm, ErrorLine } from "../DoorParts";
import { SecretInput } from "../shared/SecretInput";
import { keepFocus } from "../typing";
import { useAttempt } from "../useAttempt";
import type { CloudBusiness } from "./lookInCloud";

interface RestoreCardProps {
  uid: string;
  /**
   * Expected to hold at least one, as `lookInCloud` reports "found" only then. One entry reads "1
   * synced business", three read "3 synced businesses".
   */
  entries: CloudBusiness[];
  /** The businesses were deleted meanwhile. */
  onEmpty: () => void;
  /**
   * Looks in the cloud again, which replaces this card while it runs.
   */
  onCheck: () => void;
  /**
   * Leads to a new vault, after a question that the parent asks.
   */
  onFresh: () => void;
}

const FAILED = "Restore failed. Please check the PIN.";

/** Brings the account's businesses to this device, with the PIN of the device that sent them. */
export function RestoreCard({ uid, entries, onEmpty, onCheck, onFresh }: RestoreCardProps) {
  // Starts with the kind remembered on this device, which on a new one need not be the kind used
  // on the old; hence the button that changes it. It governs the keyboard, the labels and how
  // `cleanPin` filters the typing.
  const [isPassphrase, setPassphrase] = useState(() => usesPass(platform.storage));
  const [secret, setSecret] = useState("");
  const { isBusy, error, setError, run } = useAttempt(FAILED);
  const count = entries.length;

  const restore = () =>
    run(async () => {
      // The store gets the account and not the listed entries. What it finds may therefore differ
      // from the list, down to nothing at all, which is the `empty` case.
      const done = await useBiz.getState().restoreAllFromCloud(uid, secret);
      // Remembered only after a success, so that a wrong guess at the kind does not change the
      // setting.
      if (done.ok) setUsesPass(platform.storage, isPassphrase);
      else if (done.empty) onEmpty();
      else return done.error || FAILED;
      // Reached after a success and after `onEmpty`; neither has an error to show.
      return "";
    });

  // What was typed has been filtered by the rules of the former kind, so it is thrown away instead
  // of being carried over. The old error goes too, since it spoke of that secret.
  function changeKind() {
    setPassphrase(!isPassphrase);
    setSecret("");
    setError("");
  }

  return (
    <DoorCard
      badge={<Badge tone="green">Cloud Backup Found</Badge>}
      title="Restore Your Businesses"
      sub={
        <>
          Found <b>{`${count} synced business${count > 1 ? "es" : ""}`}</b> for your Google account. Enter your previous
          Owner PIN to decrypt and load your records.
        </>
      }
    >
      <ul className="rows w-full border-y text-start">
        {entries.map(({ id, name, updatedAt }) => (
          <li key={id}>
            <Row
              className="px-0"
              title={name || "My Business"}
              sub={updatedAt ? `Encrypted • ${updatedAt.slice(0, 10)}` : "Encrypted"}
              end={<Badge tone="green">Ready</Badge>}
            />
          </li>
        ))}
      </ul>
      <DoorForm onSubmit={restore}>
        <Field label="Owner PIN (from your previous device)">
          <SecretInput
            ref={takeFocus}
            className={isPassphrase ? "" : "secret-pin"}
            what="PIN"
            aria-label={isPassphrase ? "Old owner password" : "Old owner PIN"}
            placeholder={isPassphrase ? "Enter previous password" : "Enter previous owner PIN"}
            inputMode={isPassphrase ? "text" : "numeric"}
            value={secret}
            onChange={(text) => setSecret(cleanPin(text, isPassphrase))}
          />
        </Field>
        <Btn tone="quiet" disabled={isBusy} onMouseDown={keepFocus} onClick={changeKind}>
          {isPassphrase ? "Use a number PIN" : "I used a password"}
        </Btn>
        <ErrorLine>{error}</ErrorLine>
        <Btn type="submit" className="btn-big btn-wide" disabled={isBusy || secret.length < 4} onMouseDown={keepFocus}>
          {isBusy ? "Decrypting & restoring…" : `Decrypt & restore ${count > 1 ? `${count} vaults` : "vault"}`}
        </Btn>
      </DoorForm>
      <div className="ways">
        <Btn tone="quiet" disabled={isBusy} onClick={onCheck}>
          Check again
        </Btn>
        <Btn tone="quiet" disabled={isBusy} onClick={onFresh}>
          Start fresh instead
        </Btn>
      </div>
    </DoorCard>
  );
}
