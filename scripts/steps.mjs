import { spawn } from "node:child_process";
import { mkdtempSync, readFileSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { delimiter, join } from "node:path";
import { fileURLToPath } from "node:url";

const ROOT = fileURLToPath(new URL("..", import.meta.url));
const reports = mkdtempSync(join(tmpdir(), "hatu-"));
process.on("exit", () => rmSync(reports, { recursive: true, force: true }));

const STEPS = {
  types: { title: "Types", command: "tsc --noEmit -p ." },
  lint: { title: "Lint", command: "oxlint --type-aware -c oxlint.config.mjs src servers e2e bench scripts" },
  format: { title: "Format (npm run fix mends it)", command: "prettier --check --cache --log-level warn ." },
  build: { title: "Builds", command: "node scripts/build.mjs" },
  emulator: { title: "Sign-in emulator", command: "tsx scripts/installEmulator.ts" },
  unit: { title: "Unit tests", command: "vitest run --project node", tests: "vitest" },
  browser: { title: "Browser tests", command: "vitest run --project browser", tests: "vitest" },
  journeys: { title: "Journeys", command: "playwright test", tests: "playwright" },
};

const total = { passed: 0, failed: 0 };

/**
 * Runs steps side by side and prints each one's section when it ends.
 * @param {(keyof typeof STEPS)[]} names
 */
export async function runSteps(...names) {
  await Promise.all(names.map(runStep));
}

async function runStep(name) {
  const { title, command, tests } = STEPS[name];
  const report = join(reports, `${name}.json`);
  const started = Date.now();
  const { code, output } = await run(
    command + (tests === "vitest" ? ` --reporter=default --reporter=json --outputFile=${report}` : ""),
    { TZ: "Asia/Kolkata", PLAYWRIGHT_JSON_OUTPUT_FILE: report },
  );
  const count = tests ? countTests(report) : { passed: 0, failed: 0 };
  // A step without tests of its own counts as one check; so does a test run that broke off.
  if (code !== 0 && count.failed === 0) count.failed = 1;
  if (!tests && code === 0) count.passed = 1;
  total.passed += count.passed;
  total.failed += count.failed;

  const figures = tests ? `${count.passed} passed, ${count.failed} failed` : code === 0 ? "passed" : "failed";
  console.log(`\n${code === 0 ? "✓" : "✗"} ${title}: ${figures} (${((Date.now() - started) / 1000).toFixed(1)} s)`);
  if (code !== 0) console.log(output.trim());
}

function run(command, settings) {
  const env = { ...process.env, ...settings };
  env.PATH = join(ROOT, "node_modules", ".bin") + delimiter + env.PATH;
  return new Promise((resolve) => {
    const child = spawn(command, { cwd: ROOT, env, shell: true, stdio: ["ignore", "pipe", "pipe"] });
    let output = "";
    for (const stream of [child.stdout, child.stderr])
      stream.setEncoding("utf8").on("data", (text) => (output += text));
    child.on("close", (code) => resolve({ code, output }));
  });
}

function countTests(report) {
  try {
    const { numPassedTests, numFailedTests, stats } = JSON.parse(readFileSync(report, "utf8"));
    if (stats) return { passed: stats.expected + stats.flaky, failed: stats.unexpected };
    return { passed: numPassedTests, failed: numFailedTests };
  } catch {
    return { passed: 0, failed: 0 };
  }
}

/** Prints the closing line and ends with an error when anything failed. */
export function finish() {
  console.log(`\n${total.passed} passed, ${total.failed} failed`);
  process.exit(total.failed === 0 ? 0 : 1);
}
