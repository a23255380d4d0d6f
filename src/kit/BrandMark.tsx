import { IS_HATU } from "@/base/config";

/** The product's name in writing. Right after the logo, the general edition leaves out the letter that the logo shows. */
export function BrandMark({ afterLogo = false }: { afterLogo?: boolean }) {
  const [first, second] = IS_HATU ? ["Hatu ", "Vesk"] : [afterLogo ? "avel" : "ravel", "kit"];
  return (
    <span>
      {first}
      <span className="text-accent">{second}</span>
    </span>
  );
}
