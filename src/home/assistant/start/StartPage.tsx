import { SectionHead } from "@/kit/Card";
import { useHour } from "@/kit/useToday";
import { useT } from "@/language/useT";
import { useBiz } from "@/store/useBiz";
import { Composer } from "../chat/Composer";
import { DataLine } from "../chat/ConsentCard";
import { SavedChats } from "../chat/SavedChats";
import { useIsOwner } from "../chat/useChat";
import { useExamples } from "../chat/useExamples";
import { BriefCard } from "./BriefCard";
import { greeting } from "./greeting";

/** The assistant before the first question. */
export function StartPage() {
  const t = useT();
  const hour = useHour();
  const name = useBiz(({ session, business }) => (session?.kind === "staff" ? session.name : business.owner));
  const isOwner = useIsOwner();
  const examples = useExamples();

  return (
    <div className="mx-auto grid w-full max-w-184 grid-cols-1 gap-5">
      <header className="flex items-start justify-between gap-3">
        <h1 className="min-w-0 text-xl wrap-anywhere sm:text-2xl lg:pt-8">
          <span className="line-clamp-2 font-medium text-muted">{greeting(t, name, hour)}</span>{" "}
          {`${t("ai_mind_a")} ${t("ai_mind_b")}`}
        </h1>
        <SavedChats />
      </header>
      <div className="grid gap-2">
        <Composer first />
        <DataLine />
      </div>
      {isOwner && <BriefCard hour={hour} />}
      {examples.length > 0 && (
        <section>
          <SectionHead title={t("ai_examples")} />
          <div className="grid gap-2 sm:grid-cols-2">
            {examples.map(({ text, Icon, pick }) => (
              <button
                key={text}
                type="button"
                className="card flex items-center gap-3 px-4 py-3 text-start font-medium hover:bg-soft"
                onClick={pick}
              >
                <Icon className="text-accent" />
                {text}
              </button>
            ))}
          </div>
        </section>
      )}
    </div>
  );
}
