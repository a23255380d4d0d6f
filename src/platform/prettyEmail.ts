interface EmailCard {
  brand: string;
  title: string;
  intro?: string;
  rows: readonly (readonly [label: string, value: string])[];
  /** One figure that stands out, such as the amount due. */
  highlight?: readonly [label: string, value: string];
  footer?: string;
}

const escape = (text: string) => text.replaceAll("&", "&amp;").replaceAll("<", "&lt;").replaceAll(">", "&gt;");

/** The body of an e-mail as a card. Mail programs know only tables and styles on the elements themselves. */
export function prettyEmail({ brand, title, intro, rows, highlight, footer }: EmailCard): { html: string } {
  const line = (label: string, value: string) =>
    `<tr><td style="padding:8px 0;color:#6b7280;border-bottom:1px solid #eef0f2">${escape(label)}</td>` +
    `<td style="padding:8px 0;text-align:right;font-weight:bold;border-bottom:1px solid #eef0f2">${escape(value)}</td></tr>`;

  const parts = [
    `<div style="background:#0f2e28;color:#ffffff;text-align:center;padding:18px 20px">`,
    `<div style="font-size:18px;font-weight:800">${escape(brand)}</div>`,
    `<div style="font-size:13px;margin-top:4px">${escape(title)}</div></div>`,
    `<div style="padding:18px 20px;font-size:14px;color:#17211f">`,
    intro && `<p style="margin:0 0 12px;line-height:1.5">${escape(intro)}</p>`,
    `<table width="100%" cellpadding="0" cellspacing="0" style="border-collapse:collapse;font-size:14px">`,
    ...rows.map(([label, value]) => line(label, value)),
    `</table>`,
    highlight &&
      `<table width="100%" cellpadding="0" cellspacing="0" style="margin-top:14px;background:#eef7f2;font-size:15px"><tr>` +
        `<td style="padding:12px">${escape(highlight[0])}</td>` +
        `<td style="padding:12px;text-align:right;font-weight:bold;color:#15803d">${escape(highlight[1])}</td></tr></table>`,
    `</div>`,
    footer && `<div style="padding:0 20px 18px;text-align:center;font-size:11px;color:#6b7280">${escape(footer)}</div>`,
  ];

  const card =
    "max-width:480px;margin:0 auto;font-family:Arial,Helvetica,sans-serif;border:1px solid #e5e7eb;background:#ffffff";
  return { html: `<div style="${card}">${parts.filter(Boolean).join("")}</div>` };
}
