import { ExternalLink, Newspaper, RefreshCw, WifiOff } from "lucide-react";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { Empty } from "@/kit/Empty";
import { InfoNote } from "@/kit/Note";
import { PageHead } from "@/kit/PageHead";
import { ListTools } from "@/kit/PageList";
import { Segmented } from "@/kit/Segmented";
import { Skeleton } from "@/kit/Skeleton";
import { useT } from "@/language/useT";
import { ageOf } from "./age";
import { NEWS_TABS, type NewsItem } from "./headlines";
import { MarketTicker } from "./MarketTicker";
import { useNews } from "./useNews";

/** The page of headlines and market prices. */
export function NewsPage() {
  const t = useT();
  const { tab, items, now, open, refresh } = useNews();

  return (
    <>
      <PageHead
        title={t("nw_title")}
        sub={t("nw_sub")}
        action={
          <Btn tone="ghost" icon={<RefreshCw />} onClick={refresh}>
            Refresh
          </Btn>
        }
      />
      <MarketTicker />
      <ListTools>
        <Segmented
          label={t("nw_title")}
          value={tab}
          onChange={open}
          options={NEWS_TABS.map(({ id, label }) => ({ value: id, label: t(label) }))}
        />
      </ListTools>
      {items === undefined && (
        <div className="grid gap-2" aria-busy>
          {[1, 2, 3, 4].map((place) => (
            <Skeleton key={place} className="h-16" />
          ))}
        </div>
      )}
      {items === null && (
        <Empty
          icon={<WifiOff />}
          title={t("nw_title")}
          sub="Check internet and retry. Headlines need a connection; everything else in the app works offline."
          action={<Btn onClick={refresh}>Retry</Btn>}
        />
      )}
      {items?.length === 0 && <Empty icon={<Newspaper />} title={t("nw_none")} sub={t("nw_none_sub")} />}
      {items && items.length > 0 && (
        <Card as="ul" pad="none" className="rows" aria-label="Headlines">
          {items.map((item, at) => (
            // The same headline may come twice.
            <li key={at}>
              <Headline {...item} age={ageOf(item.time, now, t)} />
            </li>
          ))}
        </Card>
      )}
      <InfoNote className="note-plain">
        Headlines via Google News (cached 30 min). Always verify policy or rate changes with your CA before acting on
        them.
      </InfoNote>
    </>
  );
}

function Headline({ title, link, source, age }: NewsItem & { age: string }) {
  const text = (
    <>
      <Newspaper className="muted" />
      <span className="grow wrap-anywhere">
        <b className="block">{title}</b>
        <span className="small block">
          {source && <b>{source}</b>}
          {source && age && " · "}
          {age}
        </span>
      </span>
    </>
  );
  if (!link) return <div className="row py-3">{text}</div>;
  return (
    <a className="row py-3" href={link} target="_blank" rel="noopener noreferrer">
      {text}
      <ExternalLink className="i-s muted" />
    </a>
  );
}
