import { Stethoscope, TriangleAlert } from "lucide-react";
import { Fragment, type ReactNode } from "react";
import { Link } from "react-router";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { isClinic } from "@/store/clinic/config";
import { useBiz } from "@/store/useBiz";
import { useDemoClinic } from "./useDemoClinic";

interface GuardTexts {
  /** Why this page is not for the open business: it follows the business's name. */
  why: string;
  /** The heading of the short card, which leads only home. Without it, the card also offers the sample clinic. */
  title?: string;
  /** Where the full card has other words than the usual ones. */
  words?: typeof USUAL;
}

const USUAL = {
  isNot: "is Not a Clinic",
  type: "Studio / Agency",
  demo: "Open Dedicated Demo Clinic",
  other: "Switch Business",
};

/** Shows a page to a clinic, and to any other business a card that says why not. */
export function ClinicAccessGuard({ children, ...texts }: GuardTexts & { children: ReactNode }) {
  const isAllowed = useBiz((state) => isClinic(state.business));
  const bizId = useBiz((state) => state.activeBizId);
  // Nothing typed for one clinic's patient may stay for the next clinic.
  return isAllowed ? <Fragment key={bizId}>{children}</Fragment> : <Refusal {...texts} />;
}

function Refusal({ why, title, words = USUAL }: GuardTexts) {
  const { name, type } = useBiz((state) => state.business);
  const setPickBiz = useBiz((state) => state.setPickBiz);
  const demo = useDemoClinic();

  return (
    <Card pad="lg" className="mx-auto mt-6 grid max-w-2xl justify-items-center gap-3 text-center wrap-anywhere">
      {title ? <TriangleAlert className="warn size-8" /> : <Stethoscope className="muted size-8" />}
      {!title && <Badge>Business Vertical Isolation</Badge>}
      <h1 className="title">{title ?? `${name || "Current Workspace"} ${words.isNot}`}</h1>
      {title ? (
        <p className="muted">
          Your active workspace <b>{name || "Active Workspace"}</b> {why}
        </p>
      ) : (
        <p className="muted">
          You are currently inside <b>{name || "your workspace"}</b> ({type || words.type}). {why}
        </p>
      )}
      <div className="flex flex-wrap justify-center gap-2">
        {!title && (
          <>
            <Btn busy={demo.busy} onClick={demo.load}>
              {words.demo}
            </Btn>
            <Btn tone="ghost" onClick={() => setPickBiz(true)}>
              {words.other}
            </Btn>
          </>
        )}
        <Link className="btn btn-ghost" to="/">
          Back to Home
        </Link>
      </div>
    </Card>
  );
}
