import { Package } from "lucide-react";
import { useState } from "react";
import { cn } from "@/base/classNames";

interface ProductThumbProps {
  /** A data URL or a web address. */
  src?: string;
  className?: string;
  /** Of the picture that stands in for a missing photo. */
  iconSize?: number;
}

/** The photo of an item, small. */
export function ProductThumb({ src, className, iconSize = 16 }: ProductThumbProps) {
  const [failed, setFailed] = useState("");
  if (src && src !== failed)
    return (
      <img
        src={src}
        alt=""
        width={40}
        height={40}
        loading="lazy"
        decoding="async"
        className={cn("size-10 flex-none rounded-md border object-cover", className)}
        onError={() => setFailed(src)}
      />
    );
  return (
    <span
      aria-hidden="true"
      className={cn(
        "grid size-10 flex-none place-items-center rounded-md border border-dashed border-line-2 text-muted",
        className,
      )}
    >
      <Package style={{ width: iconSize, height: iconSize }} />
    </span>
  );
}
