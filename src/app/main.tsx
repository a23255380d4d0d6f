import "./main.css";
import { StrictMode } from "react";
import { createRoot } from "react-dom/client";
import { RouterProvider } from "react-router";
import { startLanguage } from "@/language/startLanguage";
import { canonicalPath } from "./path";
import { reloadAfterUpdate } from "./reloadAfterUpdate";
import { createRouter } from "./router";

reloadAfterUpdate(import.meta.url);

// Each static page knows the way up to the folder in which the program lies.
const { root = "./" } = document.documentElement.dataset;
const base = new URL(root, window.location.href).pathname.replace(/\/$/, "");
const { pathname, search, hash } = window.location;
// Its address counts from the one that is about to change.
const icon = document.querySelector<HTMLLinkElement>("link[rel=icon]");
icon?.setAttribute("href", icon.href);
window.history.replaceState(
  window.history.state,
  "",
  base + canonicalPath(pathname.slice(base.length)) + search + hash,
);

// The first thing drawn is already in the language of this device. Waiting for it here, at the top of the file, would
// be for ever: the texts may stand in a file that needs this one.
void startLanguage().then(() =>
  createRoot(document.getElementById("root")!).render(
    <StrictMode>
      <RouterProvider router={createRouter(base)} />
    </StrictMode>,
  ),
);
