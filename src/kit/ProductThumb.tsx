import { Package } from "lucide-react";
import { useState } from "react";
import { cn } from "@/base/classNames";

interface ProductThumbProps {
  /** A data URL or a web address. */
  src?: string;
  /** Its size and corners. */
  className?: string;
  /** Of the picture that stands in for a missing photo. */
  iconSize?: number;
}

/** The photo of an item, small. */
export function ProductThumb({ src, className = "size-10 rounded-md", iconSize = 16 }: ProductThumbProps) {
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
        className={cn("flex-none border object-cover", className)}
        onError={() => setFailed(src)}
      />
    );
  return (
    <span
      aria-hidden="true"
      className={cn("grid flex-none place-items-center border border-dashed border-line-2 text-muted", className)}
    >
      <Package style={{ width: iconSize, height: iconSize }} />
    </span>
  );
}
