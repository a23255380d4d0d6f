import { Mail } from "lucide-react";
import { useEffect, useRef, useState } from "react";
import { Link } from "react-router";
import { mailto } from "@/base/links";
import { useT } from "@/language/useT";
import { platform, useBiz } from "@/store/useBiz";
import { Btn } from "./Btn";
import { Modal } from "./Modal";

interface EmailButtonProps {
  to: string;
  subject: string;
  text: string;
  html?: string;
  replyTo?: string;
  label?: string;
  className?: string;
}

const WORDS = { busy: "Sending…", sent: "Emailed ✓", fallback: "Mail app" };
const SAID_MS = 3000;

/** Sends one mail from the business's address, or opens the user's mail program when that cannot be done. */
export function EmailButton({ to, subject, text, html, replyTo, label, className }: EmailButtonProps) {
  const t = useT();
  const [status, setStatus] = useState<"idle" | keyof typeof WORDS>("idle");
  const [error, setError] = useState("");
  const [prompting, setPrompting] = useState(false);
  const [mailLink, setMailLink] = useState("");
  const backToIdle = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(backToIdle.current), []);

  const say = (outcome: "sent" | "fallback") => {
    setStatus(outcome);
    backToIdle.current = setTimeout(() => setStatus("idle"), SAID_MS);
  };

  const send = async () => {
    clearTimeout(backToIdle.current);
    setError("");
    setStatus("busy");
    const result = await sendMail(to, subject, text, { html, replyTo });
    setMailLink(result.href);

    if (result.ok) return say("sent");
    if (result.needOwner) setPrompting(true);
    else if (result.error && result.error !== "No connection") setError(result.error);
    else {
      void platform.page.openUrl(result.href);
      return say("fallback");
    }
    setStatus("idle");
  };

  return (
    <span className={className}>
      <Btn
        tone="quiet"
        disabled={status === "busy"}
        title={status === "sent" ? "Sent from business email" : "Email from business address"}
        onClick={() => void send()}
      >
        <Mail />
        {status === "idle" ? (label ?? t("email")) : WORDS[status]}
      </Btn>
      {error && (
        <span className="error block max-w-[220px]" role="alert">
          {error}
        </span>
      )}
      <Modal open={prompting} onClose={() => setPrompting(false)} title={t("mail_prompt_title")}>
        <div className="grid gap-3">
          <p>{t("mail_prompt_body")}</p>
          <Link className="btn btn-wide" to="/settings" onClick={() => setPrompting(false)}>
            {t("mail_prompt_settings")}
          </Link>
          {mailLink && (
            <Btn
              tone="ghost"
              onClick={() => {
                void platform.page.openUrl(mailLink);
                setPrompting(false);
              }}
            >
              {t("mail_prompt_mailapp")}
            </Btn>
          )}
        </div>
      </Modal>
    </span>
  );
}

/** The sender's code is fetched with the first mail; offline it may not come, and the mail program takes over. */
async function sendMail(to: string, subject: string, text: string, options: { html?: string; replyTo?: string }) {
  try {
    const { createMailer } = await import("@/platform/email");
    const { sendAppEmail } = createMailer(platform, () => useBiz.getState().business ?? {});
    return await sendAppEmail(to, subject, text, options);
  } catch {
    return { ok: false, href: mailto(to, subject, text), error: "No connection", needOwner: false };
  }
}
