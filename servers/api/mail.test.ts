import { once } from "node:events";
import type { AddressInfo } from "node:net";
import { text } from "node:stream/consumers";
import { SMTPServer } from "smtp-server";
import { expect, it, onTestFinished } from "vitest";
import { smtpMailer } from "./mail.ts";

it("hands a mail to the mail server, and fails when that refuses it", async () => {
  const taken: { to: string[]; message: string }[] = [];
  const server = new SMTPServer({
    disabledCommands: ["STARTTLS"],
    allowInsecureAuth: true,
    disableReverseLookup: true,
    onAuth: ({ username, password }, _, done) => done(null, password === "secret" ? { user: username } : undefined),
    onRcptTo: ({ address }, _, done) => done(address.startsWith("nobody") ? new Error("No such mailbox") : null),
    onData(stream, { envelope }, done) {
      const to = envelope.rcptTo.map(({ address }) => address);
      void text(stream).then((message) => {
        taken.push({ to, message });
        done();
      });
    },
  });
  const listening = server.listen(0, "127.0.0.1");
  onTestFinished(() => server.close(() => {}));
  await once(listening, "listening");
  const url = `smtp://shop:secret@127.0.0.1:${(listening.address() as AddressInfo).port}`;
  const mailer = smtpMailer({ url, from: "codes@example.com" });

  await mailer.send({ to: "ravi@example.com", subject: "Your code", text: "123456" });
  await expect(mailer.send({ to: "nobody@example.com", subject: "", text: "" })).rejects.toThrow("No such mailbox");
  expect(taken).toEqual([{ to: ["ravi@example.com"], message: expect.stringMatching(/Subject: Your code.*123456/s) }]);
});
