import { cn } from "@/base/classNames";
import { programFile } from "@/platform/programFile";
import type { Staff } from "@/store/records/staff";
import { avatarSrc, initials } from "./avatars";

interface StaffAvatarProps extends Pick<Staff, "name" | "photo" | "avatar" | "color"> {
  /** In pixels. */
  size?: number;
  className?: string;
}

/** A member's photo, else the stock avatar, else the initials on the member's colour: `<StaffAvatar {...member} />`. */
export function StaffAvatar({ name, photo, avatar = "", color, size = 40, className }: StaffAvatarProps) {
  const stock = avatarSrc(avatar);
  const picture = photo || (stock && programFile(stock));
  const box = { width: size, height: size };
  if (picture)
    return (
      <img
        src={picture}
        alt={name}
        loading="lazy"
        style={box}
        className={cn("avatar border object-cover", className)}
      />
    );

  // A member's colour is dark in both themes.
  const colors = color
    ? { background: color, color: "white" }
    : { background: "var(--ink-2)", color: "var(--surface)" };
  return (
    <span aria-hidden="true" className={cn("avatar", className)} style={{ ...box, ...colors, fontSize: size * 0.36 }}>
      {initials(name)}
    </span>
  );
}
