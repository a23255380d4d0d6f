/** By this a device knows an Excel workbook. Apart from the writer, so that sharing does not load it. */
export const WORKBOOK_TYPE = "application/vnd.openxmlformats-officedocument.spreadsheetml.sheet";
