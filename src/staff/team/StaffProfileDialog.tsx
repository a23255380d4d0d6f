import { Mail, Pencil, Phone } from "lucide-react";
import { useState } from "react";
import { fmtDate } from "@/base/dates";
import { mailto } from "@/base/links";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { ConfirmDialog } from "@/kit/ConfirmDialog";
import { Facts } from "@/kit/DetailSheet";
import { Modal } from "@/kit/Modal";
import { InfoNote, WarnNote } from "@/kit/Note";
import { Segmented } from "@/kit/Segmented";
import { onFirstClick } from "@/kit/onFirstClick";
import { Unsaved } from "@/kit/Unsaved";
import { askToClose } from "@/kit/useDialog";
import type { Staff } from "@/store/records/staff";
import { useBiz } from "@/store/useBiz";
import { roleLabel, textOr } from "../language/translate";
import { useStaffT } from "../language/useStaffT";
import { LoginFields } from "../login/LoginFields";
import { type Login, useLogin } from "../login/useLogin";
import { useOwnerView } from "../screen/useTeam";
import { StaffAvatar } from "../shared/StaffAvatar";
import { ProfileAdvances, ProfileAttendance, ProfileLeave, ProfileSalary } from "./ProfileRecords";

const PROFILE_TABS = ["info", "payroll", "attendance", "leave", "advances", "login"] as const;

interface StaffProfileDialogProps {
  member: Staff;
  onClose: () => void;
  onEdit: () => void;
  onAdvance: () => void;
}

/** Everything about one member. Place it only while it is open. */
export function StaffProfileDialog({ member, onClose, onEdit, onAdvance }: StaffProfileDialogProps) {
  const t = useStaffT();
  const isOwner = useOwnerView();
  const [tab, setTab] = useState<(typeof PROFILE_TABS)[number]>("info");
  // Held here, so that a look at another tab loses nothing typed.
  const login = useLogin(member, member.email);
  const tabs = PROFILE_TABS.filter((value) => isOwner || value !== "login");

  return (
    <Modal open title={t("profile")} onClose={onClose}>
      <Unsaved {...login.form} question="Discard this login?" />
      <div className="grid grid-cols-1 gap-4">
        <ProfileHead member={member} />
        <Segmented
          label={t("profile")}
          className="flex *:px-2"
          value={tab}
          onChange={setTab}
          options={tabs.map((value) => ({ value, label: t(`pt_${value}`) }))}
        />
        <div
          role="tabpanel"
          aria-label={t(`pt_${tab}`)}
          className="grid min-h-[60dvh] grid-cols-1 content-start gap-4 sm:min-h-100"
        >
          {tab === "info" && <Details member={member} onEdit={() => askToClose(onEdit)} />}
          {tab === "payroll" && <ProfileSalary member={member} />}
          {tab === "attendance" && <ProfileAttendance staffId={member.id} />}
          {tab === "leave" && <ProfileLeave staffId={member.id} />}
          {tab === "advances" && <ProfileAdvances staffId={member.id} onAdvance={onAdvance} />}
          {tab === "login" && <AppLogin name={member.name} login={login} />}
        </div>
      </div>
    </Modal>
  );
}

function ProfileHead({ member }: { member: Staff }) {
  const t = useStaffT();
  const { name, phone, email, status } = member;
  return (
    <header className="flex items-start gap-4">
      <StaffAvatar {...member} size={64} />
      <div className="grid min-w-0 grid-cols-1 gap-0.5">
        <div className="flex flex-wrap items-center gap-x-2">
          <h3 className="text-lg font-bold wrap-anywhere">{name}</h3>
          {status === "active" ? <Badge tone="green">{t("active")}</Badge> : <Badge>{t("inactive")}</Badge>}
        </div>
        <p className="small wrap-anywhere">
          {roleLabel(t, member.post)} · {t("joined", { d: fmtDate(member.joiningDate) })}
        </p>
        <div className="mt-1 flex flex-wrap gap-2 empty:hidden">
          {phone && (
            <a className="chip max-w-full" href={`tel:${phone.replace(/\s/g, "")}`}>
              <Phone className="size-3.5" />
              <span className="cut">{phone}</span>
            </a>
          )}
          {email && (
            <a className="chip max-w-full" href={mailto(email, "", "")}>
              <Mail className="size-3.5" />
              <span className="cut">{email}</span>
            </a>
          )}
        </div>
      </div>
    </header>
  );
}

function Details({ member, onEdit }: { member: Staff; onEdit: () => void }) {
  const t = useStaffT();
  const isOwner = useOwnerView();
  const isActive = member.status === "active";
  const hasOrderLink = useBiz((state) => state.orderLinks.some(({ staffId }) => staffId === member.id));
  const flip = () => useBiz.getState().updateStaff(member.id, { status: isActive ? "inactive" : "active" });
  return (
    <>
      <Facts
        lines={[
          [t("role"), roleLabel(t, member.post)],
          [t("gender"), textOr(t, `g_${member.gender}`, "—")],
          [t("dob"), member.dob ? fmtDate(member.dob) : "—"],
          [t("joining"), fmtDate(member.joiningDate)],
          ...(member.address ? [[t("address"), member.address] as const] : []),
        ]}
      />
      {isOwner && !isActive && hasOrderLink && (
        <WarnNote>
          The order link of {member.name} still works, and shows rates and dues. Turn it off in Orders → Order links.
        </WarnNote>
      )}
      {isOwner && (
        <div className="actions flex-wrap">
          <Btn icon={<Pencil />} onClick={onEdit}>
            {t("edit_details")}
          </Btn>
          <Btn tone="ghost" className={isActive ? "neg" : "pos"} onClick={onFirstClick(flip)}>
            {t(isActive ? "deactivate" : "reactivate")}
          </Btn>
        </div>
      )}
    </>
  );
}

function AppLogin({ name, login }: { name: string; login: Login }) {
  const t = useStaffT();
  const [isAsking, setAsking] = useState(false);
  return (
    <>
      <InfoNote>{t(login.hasLogin ? "login_on" : "login_off")}</InfoNote>
      <LoginFields login={login}>
        {login.hasLogin && (
          <Btn tone="ghost" className="neg" disabled={login.busy} onClick={() => setAsking(true)}>
            {t("revoke")}
          </Btn>
        )}
      </LoginFields>
      <ConfirmDialog
        open={isAsking}
        danger
        busy={login.busy}
        title={t("revoke_q", { name })}
        body={t("revoke_body")}
        confirmLabel={t("revoke")}
        onClose={() => setAsking(false)}
        onConfirm={() => void login.remove().then(() => setAsking(false))}
      />
    </>
  );
}
