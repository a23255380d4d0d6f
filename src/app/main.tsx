import "@/platform/olderBrowsers";
import "./main.css";
import { StrictMode } from "react";
import { createRoot } from "react-dom/client";
import { pressEnterOnce } from "@/platform/heldEnter";
import { startLanguage } from "@/language/startLanguage";
import { onDemand } from "@/shell/gates/onDemand";
import { useShownPath } from "@/shell/gates/shownPath";
import { fetchWorkActions } from "@/store/useBiz";
import { NeedsHttps, ProgramBoundary } from "./FailedProgram";
import { canonicalPath } from "./path";
import { nobodyAskedFor, reloadAfterUpdate } from "./reloadAfterUpdate";
import { Start } from "./Start";

reloadAfterUpdate(import.meta.url);

// Each static page knows the way up to the folder in which the program lies.
const { root = "./" } = document.documentElement.dataset;
const base = new URL(root, window.location.href).pathname.replace(/\/$/, "");
// From now on for `programFile`, whichever page is open.
document.documentElement.dataset.root = `${base}/`;
const { pathname, search, hash } = window.location;
// Its address counts from the one that is about to change.
const icon = document.querySelector<HTMLLinkElement>("link[rel=icon]");
icon?.setAttribute("href", icon.href);
const path = canonicalPath(pathname.slice(base.length));
window.history.replaceState(window.history.state, "", base + path + search + hash);

useShownPath.setState({ path });

const Program = onDemand(async () => {
  const [{ createPages }, { fetchPages }] = await Promise.all([
    import("./router"),
    import("./fetchPages"),
    fetchWorkActions(),
    // Its styles lie below all of ours, as a browser's own do.
    "popover" in HTMLElement.prototype ||
      import("@oddbird/popover-polyfill/fn").then(({ apply }) => apply({ layerName: "properties" })),
  ]);
  fetchPages().catch(nobodyAskedFor);
  return createPages(base);
});

startLanguage();
pressEnterOnce();
createRoot(document.getElementById("root")!).render(
  <StrictMode>
    <ProgramBoundary>{window.isSecureContext ? <Start Program={Program} /> : <NeedsHttps />}</ProgramBoundary>
  </StrictMode>,
);
// A failure is told when the pages are wanted.
Program.fetch().catch(() => undefined);
// The connection may be gone by the time that the PIN is typed.
import("@/vault/lock/staffCopy").catch(nobodyAskedFor);
