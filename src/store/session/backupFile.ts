import type { Business } from "../records/business";
import { type BusinessDocument, persistedDocument } from "../records/document";

/** A business as a plain text file. */
export interface BackupFile {
  app: "ravelkit";
  version: 3;
  exportedAt: string;
  data: Partial<BusinessDocument>;
}

/** The backup file of a business. Secrets stay behind: the mailbox password, the recovery answer, and what else proves them. */
export function backupOf(document: BusinessDocument): BackupFile {
  const data = persistedDocument(document);
  return {
    app: "ravelkit",
    version: 3,
    exportedAt: new Date().toISOString(),
    data: { ...data, business: withoutSecrets(document.business) },
  };
}

export const backupText = (document: BusinessDocument): string => JSON.stringify(backupOf(document), null, 2);

function withoutSecrets(profile: Business): Business {
  const { smtpPass: _, ownersWord: __, securityQuestion, ...business } = profile;
  if (!securityQuestion) return business;
  const { answer: _answer, ...question } = securityQuestion;
  return { ...business, securityQuestion: question as typeof securityQuestion };
}
