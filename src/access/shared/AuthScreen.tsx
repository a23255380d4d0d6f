import { BrandMark } from "@/kit/BrandMark";
import { Btn } from "@/kit/Btn";
import { ErrorNote, InfoNote, WarnNote } from "@/kit/Note";
import { useT } from "@/language/useT";
import { platform, useBiz } from "@/store/useBiz";
import { ResetPanel, SignInPanel } from "../account/EmailPanels";
import type { User } from "../account/signInFlow";
import { useOnline } from "../account/useOnline";
import { useEarlierSignIn, useSignIn } from "../account/useSignIn";
import { DoorCard, LanguageChoice } from "../DoorParts";

interface AuthScreenProps {
  onSignIn: (user: User) => void;
  /** Only on a device that has a business, which opens without an account too. */
  onSkip?: () => void;
}

/** The door to the cloud account, which carries the backup, the sync and the invitations of staff. */
export function AuthScreen({ onSignIn, onSkip }: AuthScreenProps) {
  const t = useT();
  const form = useSignIn(onSignIn);
  const { user, error } = useEarlierSignIn();
  const isOnline = useOnline();

  return (
    <DoorCard
      title={<BrandMark />}
      sub={t(form.isResetting ? "au_set_new_pw" : "au_signup_sub")}
      foot={
        <>
          <LanguageChoice label="Language" />
          {onSkip && (
            <div className="grid w-full max-w-90 gap-2 pb-4 text-center">
              <Btn tone="ghost" onClick={onSkip}>
                {t("au_use_device_only")}
              </Btn>
              <p className="small">
                Your saved businesses are already on this computer. Sign in later to turn on cloud sync.
              </p>
            </div>
          )}
        </>
      }
    >
      {!isOnline && <WarnNote>{t("au_offline")}</WarnNote>}
      {error && (
        <ErrorNote>
          <b className="block">{t("au_google_short")}</b>
          <p>{error}</p>
          <p>{t("au_email_works")}</p>
        </ErrorNote>
      )}
      {/* On a phone for staff, that is the account of the one who had it before. */}
      {user && !useBiz.getState().isForStaffAlone() && (
        <>
          <InfoNote>
            <b className="block">You are already signed in as {user.email || user.name}.</b>
            {t("au_no_pickup")}
          </InfoNote>
          <Btn className="btn-wide" onClick={() => onSignIn(user)}>
            Continue as {user.name}
          </Btn>
        </>
      )}
      {form.isResetting ? <ResetPanel form={form} /> : <SignInPanel form={form} />}
      <p className="small">
        By continuing you accept the <Policy path="/terms" name="Terms" /> &amp;{" "}
        <Policy path="/privacy" name={t("au_privacy")} />.
      </p>
    </DoorCard>
  );
}

/** Opens beside the form, which keeps what was typed. */
function Policy({ path, name }: { path: string; name: string }) {
  return (
    <a className="underline" href={platform.page.addressOf(path)} target="_blank" rel="noreferrer">
      {name}
    </a>
  );
}
