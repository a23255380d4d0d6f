import type { PrintWindows } from "./device";

export const browserPrint: PrintWindows = {
  open(html, arrange) {
    // An empty window keeps this page's content policy; a page at an address of its own would not.
    const paper = window.open("", "_blank", arrange ? "width=1080,height=900" : "width=420,height=640");
    if (!paper) return false;
    paper.document.open();
    if (arrange) paper.addEventListener("load", () => arrange(paper.document.querySelector(".page")!));
    paper.document.write(html);
    paper.document.close();
    return true;
  },
  page: () => window.print(),
};
