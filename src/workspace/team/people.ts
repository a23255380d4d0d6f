import { indexById } from "@/base/lists";
import type { Staff } from "@/store/records/staff";
import type { Session } from "@/store/session/sessionFields";

/** The owner's id wherever staff have their own: as assignee, author, sender or recipient. */
export const OWNER_ID = "owner";

/** A person as the workspace shows them; fits `<StaffAvatar {...member} />`. */
export interface Member extends Pick<Staff, "name" | "avatar" | "photo" | "color"> {
  post: string;
  status: Staff["status"] | "owner" | "none";
}

export interface People {
  /** Who is working. */
  own: { id: string; name: string };
  isOwner: boolean;
  staff: readonly Staff[];
  /** The person with an id. The fallback is the name that was stored with it, for somebody who has left. */
  memberInfo: (id: string | undefined, fallbackName?: string) => Member;
}

/** The owner and the staff of a business, seen from a session. */
export function peopleOf(owner: string | undefined, staff: readonly Staff[], session: Session | null): People {
  const ownerName = owner || "Owner";
  const byId = indexById(staff);
  const isOwner = session?.kind !== "staff";

  function memberInfo(id: string | undefined, fallbackName?: string): Member {
    if (!id || id === "unassigned")
      return { name: fallbackName || "Unassigned", avatar: "m1", post: "", status: "none" };
    if (id === OWNER_ID) return { name: ownerName, avatar: "m1", post: "Business Owner", status: "owner" };
    const member = byId.get(id);
    if (!member) return { name: fallbackName || "(Former Staff)", avatar: "m1", post: "Inactive", status: "inactive" };
    const { name, avatar, photo, color, post, role, status } = member;
    return { name, avatar, photo, color, post: post || role || "Staff", status };
  }

  const own = isOwner ? { id: OWNER_ID, name: ownerName } : { id: session.staffId, name: session.name };
  return { own, isOwner, staff, memberInfo };
}
