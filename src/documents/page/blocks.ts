import { fullAddress, phoneWithCode } from "@/base/address";
import { inOneLine } from "@/base/dotted";
import { t } from "@/language/dictionary";
import { gstStatusOf, showGstOnDocs } from "@/store/gst/gst";
import type { Business } from "@/store/records/business";
import type { PrintStyle } from "./printSettings";
import { esc } from "./shell";

/** What a bill calls itself, by how the business stands with GST. */
export function docTitle(business: Business, lang: string): string {
  if (showGstOnDocs(business)) return t(lang, "rcp_tax_invoice");
  return gstStatusOf(business) === "composition" ? "BILL OF SUPPLY" : "INVOICE";
}

/** Where the shop is and how to call it. The number is never broken over two lines. */
export function addressAndPhone(business: Business): string {
  return inOneLine(fullAddress(business), phoneWithCode(business).replace(" ", "\u00a0"));
}

/** The picture above the name. The logo of the business always prints, one held in the settings when switched on. */
export function logoSource(business: Business, style: Pick<PrintStyle, "logo" | "showLogo">): string {
  return business.logo || (style.showLogo && style.logo) || "";
}

/** Where the shop signs. */
export function signatureBlock(business: Business): string {
  const picture = business.signatureImage
    ? `<img src="${esc(business.signatureImage)}" alt="" style="display:block;margin:0 auto 2px;max-height:44px;max-width:180px">`
    : "";
  return `<div class="sign"><div class="center small">${picture}For ${esc(business.name)}<br><br>${"_".repeat(15)}<br>Authorised Signatory</div></div>`;
}

/** Some HTML in the lighter colour of a remark. */
export const grey = (html: string) => `<span class="muted">${html}</span>`;
