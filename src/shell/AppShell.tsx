import "./shell.css";
import "./print.css";
import { Activity, type ReactNode, Suspense, useState } from "react";
import { useLocation } from "react-router";
import { useBackKey } from "@/kit/useBackKey";
import type { Session } from "@/store/session/sessionFields";
import { useBiz } from "@/store/useBiz";
import { Frame } from "./frame/Frame";
import { LeaveGuard } from "./frame/LeaveGuard";
import { PageErrorBoundary } from "./frame/PageErrorBoundary";
import type { Gate } from "./gates/gate";
import { keepPage } from "./gates/keptPage";
import { KeptPlace } from "./gates/KeptPlace";
import { LoadingMark } from "./gates/LoadingMark";
import { NoAccess } from "./gates/NoAccess";
import { onDemand } from "./gates/onDemand";
import { useGate } from "./gates/useGate";
import { useHomeFirst } from "./gates/useHomeFirst";
import { useOpenBusiness } from "./gates/useOpenBusiness";
import { BusinessPicker } from "./picker/BusinessPicker";

const NewBusiness = onDemand(async () => (await import("./gates/NewBusiness")).NewBusiness);

/** Fetches the wizard, so that it is here when the first PIN has been thought of. */
export const fetchWizard = NewBusiness.fetch;

/** Wraps every page, and shows it once all gates are open: a vault, its PIN, a business, a permission. */
export function AppShell({ path, children }: { path: string; children: ReactNode }) {
  useOpenBusiness();
  const [isAdding, setAdding] = useState(false);
  const session = useBiz((state) => state.session);
  const gate = useHomeFirst(useGate(path, isAdding), path);
  // Also while a business is added, which began in their list.
  const hasListBehind =
    useBiz(({ activeBizId }) => activeBizId !== null) && ["addBusiness", "pickBusiness"].includes(gate);
  useBackKey(hasListBehind ? 1 : 0, () => useBiz.getState().setPickBiz(false));
  const page = useKeptPage(gate);
  const hasArrived = useHasArrived(gate, path, session);
  const isAskedFor = useIsAskedFor(gate);

  const screen = () => {
    switch (gate) {
      case "addBusiness":
        return <NewBusiness onLeave={() => setAdding(false)} />;
      case "firstBusiness":
        return <NewBusiness />;
      case "pickBusiness":
        return session?.kind === "staff" ? (
          <BusinessPicker staffMode allowedIds={useBiz.getState().staffVerifiedIds()} />
        ) : (
          <BusinessPicker onAdd={() => setAdding(true)} />
        );
      case "noAccess":
        return <NoAccess isStart={!hasArrived && path === "/"} isAskedFor={isAskedFor} />;
      case "bare":
        return (
          <PageErrorBoundary key={path}>
            <main className="page">{children}</main>
          </PageErrorBoundary>
        );
      // The page in its frame is kept, and doors are drawn by the first page.
      default:
        return null;
    }
  };
  return (
    <>
      <LeaveGuard />
      <Suspense fallback={<LoadingMark />}>
        {page && (
          <KeptPlace key={page.opening} isWaiting={page.isWaiting}>
            <Activity mode={page.isWaiting ? "hidden" : "visible"}>
              <Frame>{children}</Frame>
            </Activity>
          </KeptPlace>
        )}
        {screen()}
      </Suspense>
    </>
  );
}

/** Whether this login has come to a page, or was refused one that it asked for: nobody asks for the first page. */
function useHasArrived(gate: Gate, path: string, session: Session | null): boolean {
  const [arrived, setArrived] = useState<Session | null>(null);
  const hasArrived = arrived === session;
  // On the way to another business.
  if (gate === "loading" && arrived) setArrived(null);
  if (!hasArrived && (gate === "frame" || (gate === "noAccess" && path !== "/"))) setArrived(session);
  return hasArrived;
}

/** Whether somebody has come for this page: one that was open already when its right was taken away is no attempt. */
function useIsAskedFor(gate: Gate): boolean {
  const { key } = useLocation();
  const [openKey, setOpenKey] = useState("");
  if (gate === "frame" && openKey !== key) setOpenKey(key);
  return openKey !== key;
}

function useKeptPage(gate: Gate) {
  const bizId = useBiz(({ activeBizId }) => activeBizId);
  const [page, setPage] = useState(() => keepPage(null, gate, bizId));
  const next = keepPage(page, gate, bizId);
  if (next !== page) setPage(next);
  return next;
}
