import { PRINT_SCRIPT } from "../src/platform/printScript";
import { expect, programRuns, test } from "./pages/app";

test.beforeEach(async ({ page }) => {
  await page.goto("/");
  await programRuns(page);
});

test("a script that came in with a record does not run", async ({ page }) => {
  const refused = await page.evaluate(async () => {
    const violation = new Promise<string>((resolve) =>
      document.addEventListener("securitypolicyviolation", (event) => resolve(event.effectiveDirective), {
        once: true,
      }),
    );
    const script = document.createElement("script");
    script.textContent = "window.taken = true";
    document.body.append(script);
    return { by: await violation, taken: "taken" in window };
  });
  expect(refused).toEqual({ by: "script-src-elem", taken: false });
});

test("a print window keeps its style and pictures, prints, and runs nothing else", async ({ page }) => {
  const seen = await page.evaluate(async (printScript) => {
    const opened = window.open("", "", "width=420,height=640")!;
    const printed = new Promise<boolean>((resolve) => (opened.print = () => resolve(true)));
    const pixel = "data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7";
    opened.document.write(`<!doctype html><style>p { color: rgb(1, 2, 3) }</style>
      <p style="font-size: 31px">Bill</p><img src="${pixel}" onload="window.taken = true">
      <script>window.taken = true</script><script>${printScript}</script>`);
    opened.document.close();
    await printed;
    const { color, fontSize } = opened.getComputedStyle(opened.document.querySelector("p")!);
    return { color, fontSize, picture: opened.document.images[0].naturalWidth, taken: "taken" in opened };
  }, PRINT_SCRIPT);
  expect(seen).toEqual({ color: "rgb(1, 2, 3)", fontSize: "31px", picture: 1, taken: false });
});

test("the program reaches the public look-ups and the owner's storage, and nobody else", async ({ page, context }) => {
  await context.route(/^https:/, (route) =>
    route.fulfill({ body: "[]", headers: { "access-control-allow-origin": "*" } }),
  );
  const reached = (address: string) =>
    page.evaluate((url) => fetch(url).then(() => true, () => false), address); // prettier-ignore
  expect(await reached("https://api.postalpincode.in/pincode/700001")).toBe(true);
  expect(await reached("https://abc123.r2.cloudflarestorage.com/bucket/key")).toBe(true);
  expect(await reached("https://elsewhere.example/")).toBe(false);
});

test("WebAssembly may be read, for the barcode scanner", async ({ page }) => {
  const script = await page.evaluate(() => {
    const header = new Uint8Array([0, 97, 115, 109, 1, 0, 0, 0]);
    return WebAssembly.compile(header).then(String);
  });
  expect(script).toBe("[object WebAssembly.Module]");
});
