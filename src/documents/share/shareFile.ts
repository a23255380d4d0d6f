import { toast } from "@/kit/Toaster";
import { platform } from "@/store/useBiz";
import { WORKBOOK_TYPE } from "../xlsx/fileType";

/** Gives a file to the system's share sheet; one that it does not take, or that the user calls back, is downloaded. */
export async function shareFileOrDownload(file: File): Promise<void> {
  const sent = platform.share.canShare([file]) && (await platform.share.send({ files: [file], title: file.name }));
  if (sent !== "shared") platform.files.download(file.name, file);
}

/** Tells the user that a picture, a PDF or a workbook came to nothing. */
export const sayFileFailed = () => toast("The file could not be made. Please try again.", "err");

export const workbookFile = (name: string, content: Blob) => new File([content], name, { type: WORKBOOK_TYPE });
export const csvFile = (name: string, content: string) => new File([content], name, { type: "text/csv" });
