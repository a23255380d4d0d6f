import { APP_LOGO, APP_NAME, IS_HATU } from "@/base/config";
import { cn } from "@/base/classNames";

/** The product's logo on a light tile, so that its dark strokes also show at night. Next to the name, give no `alt`. */
export function Logo({ size = "size-10", alt = IS_HATU ? APP_NAME : "R" }: { size?: string; alt?: string }) {
  return <img className={cn("rounded-md bg-[#f7f6f2]", size)} src={APP_LOGO} width={40} height={40} alt={alt} />;
}
