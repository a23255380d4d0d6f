import type { Plugin } from "vite";
import { MARKET_TICKER } from "../src/base/config.ts";
import { tickerPolicy } from "./contentPolicy.ts";

const FILE = "ticker.html";

const WIDGET = {
  symbols: [
    { proName: "BSE:SENSEX", title: "Sensex" },
    { proName: "OANDA:XAGUSD", title: "Silver" },
    { proName: "OANDA:XAUUSD", title: "Gold" },
    { proName: "FX:USDINR", title: "USD/INR" },
  ],
  showSymbolLogo: false,
  colorTheme: "light",
  isTransparent: true,
  displayMode: "adaptive",
  locale: "en",
};

// Anybody can open the page by its address, and there the outside script would reach the device's data. So it loads
// nothing unless it has no origin and no storage.
const SCRIPT = `
  function isSandboxed() {
    try {
      void localStorage;
      return false;
    } catch {
      return origin === "null";
    }
  }
  if (isSandboxed()) {
    const strip = document.querySelector(".tradingview-widget-container");
    const tell = (what) => parent.postMessage(what, "*");
    const watch = new MutationObserver(() => document.querySelector("iframe") && tell("shown"));
    watch.observe(document.body, { childList: true, subtree: true });
    const widget = document.createElement("script");
    widget.src = ${JSON.stringify(`${MARKET_TICKER}/external-embedding/embed-widget-ticker-tape.js`)};
    widget.async = true;
    widget.text = JSON.stringify(${JSON.stringify(WIDGET)});
    widget.onerror = () => tell("failed");
    strip.append(widget);
  }
`;

// The widget writes dark on nothing, so its ground is light in both themes.
const PAGE = `<!doctype html>
<html lang="en">
  <head>
    <meta charset="utf-8" />
    <meta http-equiv="Content-Security-Policy" content="${tickerPolicy(SCRIPT)}" />
    <title>Market prices</title>
    <style>
      body { display: grid; align-content: center; height: 100vh; margin: 0; overflow: hidden; background: white; }
    </style>
  </head>
  <body>
    <div class="tradingview-widget-container"><div class="tradingview-widget-container__widget"></div></div>
    <script>${SCRIPT}</script>
  </body>
</html>
`;

/**
 * The page inside the market strip of the news. It is a file of its own, since a frame written from text would inherit
 * the program's content policy, which admits no outside script.
 */
export function tickerPage(): Plugin {
  return {
    name: "ticker-page",
    configureServer({ middlewares }) {
      middlewares.use(`/${FILE}`, (_, response) => void response.setHeader("content-type", "text/html").end(PAGE));
    },
    generateBundle() {
      this.emitFile({ type: "asset", fileName: FILE, source: PAGE });
    },
  };
}
