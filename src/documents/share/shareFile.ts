import { platform } from "@/store/useBiz";

const WORKBOOK = "application/vnd.openxmlformats-officedocument.spreadsheetml.sheet";

/** Gives a file to the system's share sheet; one that it does not take, or that the user calls back, is downloaded. */
export async function shareFileOrDownload(file: File): Promise<void> {
  const sent = platform.share.canShare([file]) && (await platform.share.send({ files: [file], title: file.name }));
  if (sent !== "shared") platform.files.download(file.name, file);
}

export const workbookFile = (name: string, content: Blob) => new File([content], name, { type: WORKBOOK });
export const csvFile = (name: string, content: string) => new File([content], name, { type: "text/csv" });
