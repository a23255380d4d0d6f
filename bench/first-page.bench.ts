import { basename } from "node:path";
import { gzipSync } from "node:zlib";
import type { Row, Tools } from "../scripts/bench.mjs";

/** What a new user waits for: the code of the first page, and the first screen that can be used. */
export async function measure({ address, openPage, median }: Tools): Promise<Row[]> {
  // What the page itself names has to be there before the first screen; the other languages and screens come after it.
  const html = await (await fetch(address)).text();
  const sizes = { script: 0, later: 0, stylesheet: 0, font: 0 };
  const page = await openPage();
  const counted: Promise<void>[] = [];
  page.on("response", (response) => {
    const type = response.request().resourceType();
    const kind = (type === "script" && !html.includes(basename(response.url())) ? "later" : type) as keyof typeof sizes;
    if (!(kind in sizes)) return;
    counted.push(
      response.body().then((file) => void (sizes[kind] += kind === "font" ? file.length : gzipSync(file).length)),
    );
  });
  await page.goto(address, { waitUntil: "networkidle" });
  await Promise.all(counted);
  await page.close();

  const usable = await median(7, async () => {
    const fresh = await openPage();
    await fresh.goto(address, { waitUntil: "commit" });
    await fresh.locator("#root :is(h1, button, input, a[href])").first().waitFor();
    const time = await fresh.evaluate(
      () => new Promise<number>((done) => requestAnimationFrame(() => done(performance.now()))),
    );
    await fresh.close();
    return time;
  });

  return [
    { what: "scripts of the first page, gzipped (aim: under 200)", value: sizes.script / 1000, unit: "kB" },
    { what: "scripts fetched after it: other languages, next screens", value: sizes.later / 1000, unit: "kB" },
    { what: "styles of the first page, gzipped", value: sizes.stylesheet / 1000, unit: "kB" },
    { what: "fonts of the first page", value: sizes.font / 1000, unit: "kB" },
    { what: "from opening the page to a usable screen (aim: under 1,000)", value: usable, unit: "ms" },
  ];
}
