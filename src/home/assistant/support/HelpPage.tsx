import { Mail, MessageCircle } from "lucide-react";
import { SUPPORT_EMAIL } from "@/base/config";
import { NEW_WINDOW } from "@/base/links";
import { Card, SectionHead } from "@/kit/Card";
import { Fold } from "@/kit/Fold";
import { PageHead } from "@/kit/PageHead";
import { Row } from "@/kit/Row";
import { CAN_CONTACT, contactLinks } from "../contact";
import { HELP_FAQ } from "./helpTexts";
import { SupportChat } from "./SupportChat";
import { UpdateCard } from "./UpdateCard";
import "../assistant.css";

/** The page /help of the other editions. Its own texts are English in every language. */
export function HelpPage() {
  const bugReport = contactLinks("bug").whatsApp;
  return (
    <div className="mx-auto grid w-full max-w-184 grid-cols-1 gap-4">
      <PageHead title="Help & Support" sub="Ask Ravel first. A human is one tap away." />
      <SupportChat />
      {CAN_CONTACT && <ContactCards />}
      <UpdateCard />
      <Card as="section">
        <SectionHead title="Common questions" />
        {HELP_FAQ.map(({ question, answer }, at) => (
          // Folds of one name close one another.
          <Fold key={question} name="common-question" title={question} open={at === 0} className="border-b-0">
            <p className="pb-4 text-ink-2">{answer}</p>
          </Fold>
        ))}
      </Card>
      {bugReport && (
        <Card as="section" className="flex flex-wrap items-center justify-between gap-3">
          <div>
            <h2>Found a bug?</h2>
            <p className="small">Screenshot + what you tapped, send it on WhatsApp. Most fixes ship within days.</p>
          </div>
          <a className="btn btn-ghost" href={bugReport} {...NEW_WINDOW}>
            Report a bug
          </a>
        </Card>
      )}
    </div>
  );
}

function ContactCards() {
  const { whatsApp, email } = contactLinks("support");
  return (
    <div className="grid gap-4 sm:auto-cols-fr sm:grid-flow-col">
      {whatsApp && (
        <Card pad="none" className="overflow-hidden">
          <Row
            as="a"
            href={whatsApp}
            {...NEW_WINDOW}
            start={<MessageCircle />}
            title="WhatsApp support"
            sub="Chat now · fastest reply"
          />
        </Card>
      )}
      {email && (
        <Card pad="none" className="overflow-hidden">
          <Row as="a" href={email} start={<Mail />} title="Email support" sub={SUPPORT_EMAIL} />
        </Card>
      )}
    </div>
  );
}
