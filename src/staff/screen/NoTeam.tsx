import { Users } from "lucide-react";
import { Btn } from "@/kit/Btn";
import { Empty } from "@/kit/Empty";
import { useStaffT } from "../language/useStaffT";
import { useOwnerView } from "./useTeam";

/** What stands in place of a team that has no member yet. */
export function NoTeam({ onAdd }: { onAdd: () => void }) {
  const t = useStaffT();
  const isOwner = useOwnerView();
  const add = (
    <Btn tone="ghost" onClick={onAdd}>
      {t("add_first")}
    </Btn>
  );
  return <Empty icon={<Users />} title={t("empty_team")} sub={t("empty_team_sub")} action={isOwner && add} />;
}
