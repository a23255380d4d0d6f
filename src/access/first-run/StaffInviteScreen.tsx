import { useState } from "react";
import { Btn } from "@/kit/Btn";
import { takeFocus } from "@/kit/takeFocus";
import { useBiz } from "@/store/useBiz";
import { cleanPin } from "@/vault/shared/ownerSecret";
import { deviceServices } from "../deviceServices";
import { DoorCard, DoorForm, ErrorLine } from "../DoorParts";
import { SecretInput } from "../shared/SecretInput";
import { keepFocus } from "../typing";
import { useAttempt } from "../useAttempt";

/** The first run of an account to which an owner gave a login: his staff PIN brings the business and opens it. */
export function StaffInviteScreen({ email, onOwnBusiness }: { email: string; onOwnBusiness: () => void }) {
  const [pin, setPin] = useState("");
  const { isBusy, error, run } = useAttempt();

  const open = () =>
    run(async () => {
      if (pin.length < 4) return "Enter the staff PIN your owner set for you.";
      const brought = await deviceServices.staffCloudLogin(email, pin);
      if (!brought.ok) return brought.error || "Could not open. Try again.";
      // The lock screen has taken this one's place by now; it stays if the business does not open.
      const { staffAuth, enterAsStaff } = useBiz.getState();
      const [match] = await staffAuth(email, pin);
      if (match) await enterAsStaff(match.bizId, match.staffId);
      return "";
    });

  return (
    <DoorCard
      title="You were added as staff"
      sub={`${email} has a staff login. Enter the PIN your owner set to open the business on this phone.`}
    >
      <DoorForm onSubmit={open}>
        <SecretInput
          ref={takeFocus}
          className="secret-pin w-full"
          what="PIN"
          aria-label="Staff PIN"
          inputMode="numeric"
          placeholder="••••••"
          value={pin}
          onChange={(text) => setPin(cleanPin(text, false))}
        />
        <ErrorLine>{error}</ErrorLine>
        <Btn type="submit" className="btn-big btn-wide" disabled={isBusy} onMouseDown={keepFocus}>
          {isBusy ? "Opening…" : "Open business"}
        </Btn>
      </DoorForm>
      <Btn tone="quiet" disabled={isBusy} onClick={onOwnBusiness}>
        Set up my own business instead
      </Btn>
    </DoorCard>
  );
}
