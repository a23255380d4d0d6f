import type { ReactNode } from "react";
import type { Staff } from "@/store/records/staff";
import { useStaffT } from "../language/useStaffT";
import { StaffAvatar } from "../shared/StaffAvatar";

interface WhoProps {
  /** Missing for a record whose member was removed. */
  member?: Staff;
  size?: number;
  /** Stands beside the name. */
  badge?: ReactNode;
  /** The line under the name. */
  children?: ReactNode;
}

/** The member whom a line of a list is about: face, name and a line below. */
export function Who({ member, size = 40, badge, children }: WhoProps) {
  const t = useStaffT();
  return (
    <div className="flex min-w-0 flex-1 items-center gap-3">
      <StaffAvatar {...(member ?? { name: "?" })} size={size} />
      <div className="min-w-0">
        <div className="flex items-center gap-2">
          <b className="cut font-semibold">{member?.name ?? t("unknown")}</b>
          {badge}
        </div>
        <p className="small line-clamp-3 wrap-anywhere">{children}</p>
      </div>
    </div>
  );
}
