import { createTransport } from "nodemailer";

export interface Mail {
  to: string;
  subject: string;
  text: string;
}

export interface Mailer {
  /** Rejects unless the mail server took the mail. */
  send(mail: Mail): Promise<void>;
}

// The app gives up after 15 seconds; it should hear of a failure before that.
const PATIENCE = { connectionTimeout: 5000, greetingTimeout: 5000, socketTimeout: 10_000 };

/** Sends through a mail server. */
export function smtpMailer({ url, from }: { url: string; from: string }): Mailer {
  const transport = createTransport({ url, ...PATIENCE });
  return {
    async send({ to, subject, text }) {
      // Given as a plain text, an address would be read as a list.
      await transport.sendMail({ from, to: { name: "", address: to }, subject, text });
    },
  };
}

/** Prints each mail in place of sending it. */
export const printingMailer: Mailer = {
  send: async ({ to, subject, text }) => console.log(`\nMail to ${to}: ${subject}\n${text}\n`),
};
