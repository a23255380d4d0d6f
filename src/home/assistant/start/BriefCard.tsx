import { useEffect, useState } from "react";
import { WEBSITE_BASE } from "@/base/config";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { useT } from "@/language/useT";
import { afterPaint } from "@/platform/afterPaint";
import { useBiz } from "@/store/useBiz";
import { briefLine } from "../../insights/plans/briefLine";
import { type BriefItem, dailyBrief } from "../../insights/plans/dailyBrief";
import { useChat } from "../chat/useChat";

/** Today's to-do list from the books; nothing on a day without one. */
export function BriefCard({ hour }: { hour: number }) {
  const t = useT();
  const chat = useChat();
  const lines = useBrief(hour).map((item) => briefLine(t, item));
  if (lines.length === 0) return null;

  return (
    <Card as="section" aria-label={t("ai_brief_title")} className="grid justify-items-start gap-3">
      <h2 className="cap">{t("ai_brief_title")}</h2>
      <ul className="grid list-disc gap-2 ps-5 wrap-anywhere marker:text-muted">
        {lines.map((line, at) => (
          <li key={at}>
            <span className="line-clamp-4">{line}</span>
          </li>
        ))}
      </ul>
      {WEBSITE_BASE && (
        <Btn tone="ghost" onClick={() => void chat.send(t("ai_ex_brief"))}>
          {t("ai_brief_ask")}
        </Btn>
      )}
    </Card>
  );
}

/** Worked out after the page is drawn: in large books it takes a moment. */
function useBrief(hour: number): BriefItem[] {
  const sales = useBiz((state) => state.sales);
  const contacts = useBiz((state) => state.contacts);
  const products = useBiz((state) => state.products);
  const [items, setItems] = useState<BriefItem[]>([]);
  useEffect(() => {
    let isWanted = true;
    afterPaint()
      .then(() => isWanted && setItems(dailyBrief(useBiz.getState(), new Date(), useBiz.books)))
      .catch(() => setItems([]));
    return () => void (isWanted = false);
  }, [hour, sales, contacts, products]);
  return items;
}
