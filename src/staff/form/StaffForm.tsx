import { useRef, useState } from "react";
import { flushSync } from "react-dom";
import { todayISO } from "@/base/dates";
import { editedFields } from "@/base/edited";
import { firstPhone } from "@/base/phones";
import { Btn } from "@/kit/Btn";
import { DiscardQuestion } from "@/kit/DiscardQuestion";
import { Form, FormFoot, FormGrid } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { PhoneField } from "@/kit/PhoneInput";
import { TextField } from "@/kit/TextField";
import { toast } from "@/kit/Toaster";
import { Unsaved, unsavedIn } from "@/kit/Unsaved";
import { useBooking } from "@/kit/useBooking";
import { askToClose } from "@/kit/useDialog";
import { useDraft } from "@/kit/useDraft";
import type { Staff } from "@/store/records/staff";
import { useBiz } from "@/store/useBiz";
import { useStaffT } from "../language/useStaffT";
import { LoginFields } from "../login/LoginFields";
import { useLogin } from "../login/useLogin";
import { PhotoPicker } from "./PhotoPicker";
import { draftOf, fieldsOf, type FormSubject, missingIn, payFromOf } from "./staffDraft";
import { PayFields, RoleFields } from "./StaffFields";

/** The owner's form for a new member, or for the one given. Place it only while it is open. */
export function StaffForm({ subject, onClose }: { subject: FormSubject; onClose: () => void }) {
  const t = useStaffT();
  const member = "id" in subject ? subject : undefined;
  const form = useDraft(draftOf(subject));
  const { draft, field } = form;
  const [opened] = useState(draft);
  const [isReadingPhoto, setReadingPhoto] = useState(false);
  const { book, busy } = useBooking();
  const [isSubmitted, setSubmitted] = useState(false);
  const sheet = useRef<HTMLFormElement>(null);
  const missing = missingIn(draft);
  const from = payFromOf(draft, subject);
  const isPaid = useBiz(({ salaries }) =>
    salaries.some(({ staffId, month }) => staffId === member?.id && month >= from),
  );
  const login = useRef<HTMLElement>(null);
  /** What is asked about a login that was typed and not stored. */
  const [question, setQuestion] = useState("");

  function write() {
    const { staff, addStaff, updateStaff } = useBiz.getState();
    if (member && !staff.some(({ id }) => id === member.id)) {
      toast("This member was deleted on another device.", "err");
      return false;
    }
    if (member) updateStaff(member.id, editedFields(fieldsOf(opened, subject), fieldsOf(draft, subject)));
    else addStaff({ ...fieldsOf(draft, subject), joiningDate: todayISO() });
    return true;
  }

  function save() {
    flushSync(() => setSubmitted(true));
    // On a phone the field may be scrolled out of sight.
    if (missing.name || missing.salary)
      return sheet.current?.querySelector<HTMLElement>("[aria-invalid=true]")?.focus();
    // The login has its own button, which is easily taken for done.
    const unsaved = unsavedIn(login.current);
    if (unsaved) setQuestion(unsaved);
    else store();
  }

  function store() {
    const said = member ? t("toast_saved") : t("toast_added", { name: draft.name.trim() });
    book({ write, close: onClose, stored: () => toast(said) });
  }

  return (
    <Modal
      open
      title={member ? t("edit_title", { name: member.name }) : t("add_title")}
      closesBy="escape"
      onClose={onClose}
    >
      <Unsaved draft={draft} busy={busy} question={member ? "Discard your changes?" : "Discard this member?"} />
      <Form ref={sheet} onSave={save}>
        <PhotoPicker {...form} onReading={setReadingPhoto} />
        <TextField
          label={t("full_name")}
          placeholder={t("name_ph")}
          error={isSubmitted && missing.name && t("err_name")}
          data-autofocus
          {...field("name")}
        />
        <FormGrid className="max-[419px]:grid-cols-1">
          <PhoneField label={t("phone")} placeholder="9876543210" reads={firstPhone} {...field("phone")} />
          <TextField
            label={t("email")}
            inputMode="email"
            autoCapitalize="none"
            placeholder="ramesh@example.com"
            {...field("email")}
          />
        </FormGrid>
        {subject.kind !== "teacher" && <RoleFields {...form} />}
        <PayFields
          {...form}
          from={from}
          isPaid={isPaid}
          error={isSubmitted && missing.salary ? t("err_salary") : undefined}
        />
        <section ref={login} className="border-t pt-3">
          <h3 className="font-bold">{t("app_login")}</h3>
          <p className="small mb-3">{t(member ? "app_login_sub" : "app_login_after")}</p>
          {member && <OwnLogin member={member} />}
        </section>
        <FormFoot
          label={t(member ? "save_changes" : "add_member")}
          reason={isReadingPhoto ? "Reading the photo…" : undefined}
          busy={busy}
        >
          <Btn tone="ghost" onClick={() => askToClose()}>
            {t("cancel")}
          </Btn>
        </FormFoot>
      </Form>
      <DiscardQuestion
        open={question !== ""}
        title={question}
        onKeep={() => setQuestion("")}
        onDiscard={() => {
          setQuestion("");
          store();
        }}
      />
    </Modal>
  );
}

function OwnLogin({ member }: { member: Staff }) {
  const login = useLogin(member);
  return (
    <>
      <Unsaved {...login.form} question="Discard this login?" />
      <LoginFields login={login} tone="ghost" />
    </>
  );
}
