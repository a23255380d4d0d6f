import { APP_LOGO, APP_NAME, IS_HATU } from "@/base/config";
import { cn } from "@/base/classNames";

/** The product's logo on a light tile, so that its dark strokes also show at night. Next to the name, give no `alt`. */
export function Logo({ className, alt = IS_HATU ? APP_NAME : "R" }: { className?: string; alt?: string }) {
  return (
    <img className={cn("size-10 rounded-md bg-[#f7f6f2]", className)} src={APP_LOGO} width={40} height={40} alt={alt} />
  );
}
