import { APP_NAME, IS_HATU } from "@/base/config";
import { BrandMark } from "@/kit/BrandMark";
import { Logo } from "@/kit/Logo";
import dark from "./wordmark-dark.svg";
import light from "./wordmark.svg";

/** The product's name as its makers draw it, for the head of a menu. */
export function Wordmark() {
  if (!IS_HATU)
    return (
      <span className="flex items-center gap-1 text-lg font-bold">
        <Logo size="size-7" />
        <BrandMark afterLogo />
      </span>
    );
  // The style sheet shows the one that fits the theme.
  return (
    <>
      <img src={light} alt={APP_NAME} width={115} height={22} />
      <img src={dark} alt={APP_NAME} width={115} height={22} className="on-dark" />
    </>
  );
}
