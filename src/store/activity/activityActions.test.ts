import { expect, it, vi } from "vitest";
import { createBiz } from "../createBiz";
import { createTestPlatform } from "@/test/testPlatform";
import { downloadAuditLogsCSV } from "./activityCsv";
import { computeAuditDiff, sanitizeAuditData } from "./redaction";
import { formatAuditTimestamp } from "./timestamp";

vi.mock("@/base/config", async (original) => ({ ...(await original()), MAKER_API_BASE: "https://maker.test" }));

const event = { action: "sale.create", module: "sales", entityType: "sale", entityId: "sale_1" } as const;

it("keeps the newest 1000 entries, newest first", () => {
  const biz = createBiz(createTestPlatform()).getState;
  for (let n = 1; n <= 1001; n++) {
    // Two lines of one millisecond have no order.
    vi.setSystemTime(n);
    biz().addAuditLog({ ...event, summary: `Sale ${n}` });
  }
  vi.useRealTimers();
  expect(biz().auditLogs).toHaveLength(1000);
  expect([biz().auditLogs[0]!.summary, biz().auditLogs[999]!.summary]).toEqual(["Sale 1001", "Sale 2"]);
});

it("notes who did it", () => {
  const biz = createBiz(createTestPlatform());
  const actor = () => {
    const { actorType, actorId, actorName } = biz.getState().addAuditLog({ ...event, summary: "" });
    return [actorType, actorId, actorName];
  };
  expect(actor()).toEqual(["system", "system", "System"]);
  biz.setState({ session: { kind: "owner" } });
  expect(actor()).toEqual(["owner", "owner", "Owner"]);
  biz.setState({ business: { ...biz.getState().business, owner: "Asha" } });
  expect(actor()).toEqual(["owner", "owner", "Asha"]);
  biz.setState({ session: { kind: "staff", staffId: "st_1", name: "Ravi", perms: [] } });
  expect(actor()).toEqual(["staff", "st_1", "Ravi"]);
});

it("leaves out secrets and the contents of pictures", () => {
  expect(sanitizeAuditData({ items: [{ smtpPass: "x", name: "Dal" }], tokenNo: 4 })).toEqual({
    items: [{ smtpPass: "[REDACTED]", name: "Dal" }],
    tokenNo: "[REDACTED]",
  });
  const before = { status: "open", pinHash: "a", note: "n", owner: { answer: "Rex" } };
  expect(computeAuditDiff(before, { status: "done", pinHash: "b", note: "n", city: "Pune", owner: {} })).toEqual({
    status: { old: "open", new: "done" },
    pinHash: { old: "[REDACTED]", new: "[REDACTED]" },
    city: { old: null, new: "Pune" },
    owner: { old: { answer: "[REDACTED]" }, new: {} },
  });
  expect(computeAuditDiff(before, { note: "n" })).toBeUndefined();
  expect(computeAuditDiff({ logo: "data:image/png;base64,AAAA" }, { logo: "data:image/png;base64,BBBB" })).toEqual({
    logo: { old: "data:image/png", new: "data:image/png" },
  });
});

it("sends entries to the server only while online, signed in and not stopped by the user", async () => {
  const sent: Request[] = [];
  const platform = createTestPlatform({
    signIn: { configured: true, idToken: async () => "id-token" },
    server: (request) => {
      sent.push(request);
      return new Response("{}");
    },
  });
  const biz = createBiz(platform);
  biz.setState({ activeBizId: "biz/1" });
  const entry = biz.getState().addAuditLog({ ...event, summary: "Sent" });
  await expect.poll(() => sent).toHaveLength(1);
  expect([sent[0]!.method, sent[0]!.url]).toEqual(["POST", "https://maker.test/api/audit/biz%2F1"]);
  expect(sent[0]!.headers.get("Authorization")).toBe("Bearer id-token");
  expect(await sent[0]!.json()).toMatchObject({
    id: entry.id,
    business_id: "biz/1",
    entity_type: "sale",
    created_at: Math.floor(Date.parse(entry.timestamp) / 1000),
  });

  biz.getState().setCloudOff(true);
  biz.getState().addAuditLog({ ...event, summary: "Stays here" });
  const page = await biz.getState().fetchServerAuditLogs({ module: "sales", limit: 1 });
  expect(page.total).toBe(2);
  expect(sent).toHaveLength(1);
});

it("answers from the device when the server fails", async () => {
  const platform = createTestPlatform({
    signIn: { configured: true, idToken: async () => "id-token" },
    server: () => new Response("busy", { status: 503 }),
  });
  const biz = createBiz(platform);
  biz.setState({ activeBizId: "biz_1" });
  biz.getState().addAuditLog({ ...event, summary: "A sale" });
  biz.getState().addAuditLog({ ...event, module: "staff", summary: "A salary" });
  const { logs, total } = await biz.getState().fetchServerAuditLogs({ module: "staff" });
  expect([logs[0]!.summary, total]).toEqual(["A salary", 1]);
});

it("tells a time and how long ago it was", () => {
  const ago = (seconds: number) => formatAuditTimestamp(new Date(Date.now() - seconds * 1000).toISOString()).relative;
  expect([-5, 59, 61, 7200, 86_400].map(ago)).toEqual(["just now", "just now", "1m ago", "2h ago", "1d ago"]);
  expect(formatAuditTimestamp("2026-03-31T18:45:09.000Z").formatted).toBe("01 Apr 2026, 12:15:09 am");
  expect(formatAuditTimestamp("soon")).toEqual({ formatted: "soon", relative: "", dateStr: "", timeStr: "" });
});

it("saves the log as a spreadsheet", () => {
  const platform = createTestPlatform();
  const { addAuditLog } = createBiz(platform).getState();
  const entry = addAuditLog({ ...event, summary: 'Sold 2 "Toor Dal"', diff: { qty: { old: null, new: 2 } } });
  downloadAuditLogsCSV(platform.files, [entry], "Sri  Traders", "log");
  const [file] = platform.test.seen.downloads;
  const [head, row, ...rest] = (file!.content as string).split("\n");
  expect(file!.name).toBe(`log-sri-traders-${new Date().toISOString().slice(0, 10)}.csv`);
  expect(head!.split(",")).toHaveLength(16);
  expect(row).toContain('"Sold 2 ""Toor Dal"""');
  expect(row!.endsWith('"qty: null -> 2"')).toBe(true);
  expect(rest).toEqual([]);
});
