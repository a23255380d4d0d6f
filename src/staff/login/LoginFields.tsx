import { KeyRound } from "lucide-react";
import type { KeyboardEvent, ReactNode } from "react";
import { cn } from "@/base/classNames";
import { digitsUpTo } from "@/base/typed";
import { Btn } from "@/kit/Btn";
import { FormGrid } from "@/kit/Form";
import { TextField } from "@/kit/TextField";
import { useStaffT } from "../language/useStaffT";
import { PermissionPicker } from "./PermissionPicker";
import type { Login } from "./useLogin";

interface LoginFieldsProps {
  login: Login;
  /** "ghost" where the dialog has a main button of its own. */
  tone?: "primary" | "ghost";
  /** Stands beside "Save login". */
  children?: ReactNode;
}

/** A member's e-mail, PIN and permissions, with the one button that stores them. */
export function LoginFields({ login: { field, hasLogin, result, busy, save }, tone, children }: LoginFieldsProps) {
  const t = useStaffT();
  // Left to the form around it, Enter would save the member and drop the login.
  const saveOnEnter = (event: KeyboardEvent) => {
    if (event.key !== "Enter" || !(event.target instanceof HTMLInputElement)) return;
    event.preventDefault();
    void save();
  };

  return (
    <div className="form" role="presentation" onKeyDown={saveOnEnter}>
      <FormGrid onPhone={1}>
        <TextField
          label={t("login_email")}
          inputMode="email"
          autoCapitalize="none"
          autoComplete="off"
          placeholder="ramesh@example.com"
          {...field("email")}
        />
        <TextField
          label={t(hasLogin ? "pin_change" : "pin_new")}
          secret="hidden"
          inputMode="numeric"
          placeholder={t("pin_ph")}
          clean={digitsUpTo(12)}
          {...field("pin")}
        />
      </FormGrid>
      <PermissionPicker {...field("perms")} />
      <div className="flex flex-wrap items-center gap-2">
        <output className={cn("w-full text-sm font-semibold empty:sr-only", result?.ok ? "pos" : "neg")}>
          {result && t(result.says)}
        </output>
        <Btn tone={tone} icon={<KeyRound />} busy={busy} aria-disabled={busy} onClick={() => void save()}>
          {t("save_login")}
        </Btn>
        {children}
      </div>
    </div>
  );
}
