/*
 * Builds the page of one feedback inbox, along with the content policy sent with it. The same
 * template shows either the message with the form or, once isSent is true, only the thanks.
 */
import { html } from "hono/html";

/**
 * Everything is blocked except what the page needs: its inline style block and posting the form to
 * its own origin. A script, image or outside font added to the page would not load until this
 * allows it.
 */
export const PAGE_POLICY = "default-src 'none'; style-src 'unsafe-inline'; form-action 'self'";

/**
 * Without an action the form posts to the address it was opened from, which carries the inbox
 * code. The field names must match those that messageOf reads.
 */
const FORM = html`<form method="post">
  <label>Your name <input name="name" maxlength="100" required /></label>
  <label for="rating">Rating</label>
  <select id="rating" name="rating">
    ${[5, 4, 3, 2, 1].map((stars) => html`<option value="${stars}">${"★".repeat(stars)}</option>`)}
  </select>
  <label>Your feedback <textarea name="note" maxlength="1000" rows="4"></textarea></label>
  <label>Email (optional) <input name="email" type="email" maxlength="254" /></label>
  <label>Phone (optional) <input name="phone" type="tel" maxlength="20" /></label>
  <button>Send</button>
</form>`;

/** The page on which a customer answers. The template escapes what the shop typed. */
export const feedbackPage = ({ name, message }: { name: string; message: string }, isSent: boolean) =>
  html`<!doctype html>
    <html lang="en">
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width, initial-scale=1" />
      <title>Feedback · ${name}</title>
      <style>
        body {
          max-width: 26rem;
          margin: auto;
          padding: 1rem;
          font: 1rem/1.5 system-ui;
          overflow-wrap: anywhere;
        }
        form,
        label {
          display: grid;
          gap: 0.4rem;
        }
        input,
        select,
        textarea,
        button {
          padding: 0.6rem;
          font: inherit;
        }
      </style>
      <main>
        <h1>${name}</h1>
        ${
          isSent
            ? html`<p>Thank you for your feedback.</p>`
            : html`<p>${message}</p>
                ${FORM}`
        }
      </main>
    </html>`;
