import "./shell.css";
import { lazy, type ReactNode, Suspense, useEffect, useState } from "react";
import type { Session } from "@/store/session/sessionFields";
import { platform, useBiz } from "@/store/useBiz";
import { FirstRunScreen } from "@/access/shared/FirstRunScreen";
import { LockScreen } from "@/access/shared/LockScreen";
import { isPlaceholder } from "@/vault/shared/placeholder";
import { PageErrorBoundary } from "./frame/PageErrorBoundary";
import { createFromProfile } from "./gates/createFromProfile";
import { gateFor } from "./gates/gate";
import { LoadingLine } from "./gates/LoadingLine";
import { LoadingMark } from "./gates/LoadingMark";
import { useOpenBusiness } from "./gates/useOpenBusiness";
import { useStartUp } from "./gates/useStartUp";
import { notConfigured } from "./services";

const loadWizard = async () => ({ default: (await import("@/wizard/shared/BizWizard")).BizWizard });
const BizWizard = lazy(loadWizard);
const loadFrame = async () => ({ default: (await import("./frame/Frame")).Frame });
const Frame = lazy(loadFrame);
const NoAccess = lazy(async () => ({ default: (await import("./gates/NoAccess")).NoAccess }));
const BusinessPicker = lazy(async () => ({ default: (await import("./picker/BusinessPicker")).BusinessPicker }));

/** Wraps every page, and shows it once all gates are open: a vault, its PIN, a business, a permission. */
export function AppShell({ path, children }: { path: string; children: ReactNode }) {
  useStartUp();
  useOpenBusiness();
  // Who asked for a new business: after the next unlock, somebody else may sit here.
  const [addingFor, setAddingFor] = useState<Session | null>(null);
  const hydrated = useBiz((state) => state.hydrated);
  const hasVault = useBiz((state) => state.hasVault);
  const locked = useBiz((state) => state.locked);
  const pickBiz = useBiz((state) => state.pickBiz);
  const session = useBiz((state) => state.session);
  const user = useBiz((state) => state.user);
  const business = useBiz((state) => state.business);
  const needsBusiness = useBiz((state) => state.businesses.length === 0 || isPlaceholder(state));
  const { account } = notConfigured;
  const addingBusiness = session !== null && addingFor === session;
  const gates = { path, hydrated, account, hasVault, locked, addingBusiness, needsBusiness, pickBiz, session };

  // What comes next is fetched while a PIN is being thought of or typed.
  useEffect(() => {
    if (hydrated) (hasVault ? loadFrame() : loadWizard()).catch(() => undefined);
  }, [hydrated, hasVault]);

  const screen = () => {
    switch (gateFor(gates)) {
      case "loading":
      // Without a cloud account to sign in to, these two never close.
      case "signIn":
      case "twoFactor":
        return <LoadingLine />;
      case "firstRun":
        return <FirstRunScreen />;
      case "lock":
        return <LockScreen mode="unlock" />;
      case "addBusiness":
        return (
          <BizWizard
            name={user?.name || business.owner || "Owner"}
            email={user?.email || business.email}
            onDone={async (profile) => {
              await createFromProfile(platform, useBiz.getState, profile);
              setAddingFor(null);
            }}
            onBack={() => setAddingFor(null)}
          />
        );
      case "firstBusiness":
        return (
          <BizWizard
            name={user?.name ?? ""}
            email={user?.email ?? ""}
            onDone={(profile) => createFromProfile(platform, useBiz.getState, profile)}
          />
        );
      case "pickBusiness":
        return session?.kind === "staff" ? (
          <BusinessPicker staffMode allowedIds={useBiz.getState().staffVerifiedIds()} />
        ) : (
          <BusinessPicker onAdd={() => setAddingFor(session)} />
        );
      case "noAccess":
        return <NoAccess />;
      case "bare":
        return (
          <PageErrorBoundary key={path}>
            <main className="page">{children}</main>
          </PageErrorBoundary>
        );
      case "frame":
        return <Frame>{children}</Frame>;
    }
  };
  return <Suspense fallback={<LoadingMark />}>{screen()}</Suspense>;
}
