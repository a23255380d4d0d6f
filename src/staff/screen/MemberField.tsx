import { useMemo } from "react";
import { FormField } from "@/kit/Field";
import { Select } from "@/kit/Select";
import { roleLabel } from "../language/translate";
import { useStaffT } from "../language/useStaffT";
import { useActiveStaff } from "./useTeam";

/** Chooses one of the active members in a form. Without a value it asks for one. */
export function MemberField(props: { value: string; onChange: (staffId: string) => void }) {
  const t = useStaffT();
  const active = useActiveStaff();
  const isChosen = props.value !== "";
  const options = useMemo(
    () => [
      ...(isChosen ? [] : [{ value: "", label: t("err_pick_staff") }]),
      ...active.map(({ id, name, post }) => ({ value: id, label: `${name} · ${roleLabel(t, post)}` })),
    ],
    [active, isChosen, t],
  );
  return (
    <FormField label={t("member")}>
      <Select {...props} options={options} />
    </FormField>
  );
}

/** The member whom a list of the active ones shows as chosen: the wanted one if on the list, else the first. */
export function useChosenMember(wantedId: string | undefined): string {
  const active = useActiveStaff();
  return (active.find(({ id }) => id === wantedId) ?? active[0])?.id ?? "";
}

/** The member chosen in a form. Somebody who leaves meanwhile must not make way for the next one on the list. */
export const useStillHere = (staffId: string): string =>
  useActiveStaff().some(({ id }) => id === staffId) ? staffId : "";
