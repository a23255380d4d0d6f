/** What the support chat offers to ask. */
export const HELP_SUGGESTIONS = [
  "How do staff logins work?",
  "How do I bill with GST?",
  "I forgot my PIN",
  "How to backup my data?",
];

/** The common questions, with their answers. */
export const HELP_FAQ = [
  {
    question: "I forgot my PIN. What now?",
    answer:
      "A PIN cannot be recovered — that is what keeps your data private even from us. If you have a cloud backup or an exported file, erase the app (Settings → Erase everything) and restore. Otherwise the old data stays locked.",
  },
  {
    question: "Is my business data safe?",
    answer:
      "Yes. Everything is AES-256 encrypted on your device before saving. Cloud backups hold only ciphertext. Export your data free anytime from Settings — no lock-in, ever.",
  },
  {
    question: "How do staff logins work?",
    answer:
      "The owner gives each staff member a login email, staff PIN and permissions from Staff → Edit → App login access. Staff see only allowed sections. The owner PIN always unlocks everything.",
  },
  {
    question: "How do cloud backups work?",
    answer:
      "Sign in, open Settings → Cloud sync, and press Sync. The same login + PIN on another device pulls everything down. Works for multiple businesses too.",
  },
  {
    question: "GST invoice shows wrong tax?",
    answer:
      "Check each item's GST% and the CGST+SGST vs IGST toggle (same state = CGST+SGST, other states = IGST). Verify your GSTIN in Settings — an invalid GSTIN blocks nothing but prints wrong on paper.",
  },
];
