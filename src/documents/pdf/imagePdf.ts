import { HEIGHT, pdfFile, sharedObject, WIDTH } from "./pdfFile";

/**
 * Writes a PDF of A4 pages around one JPEG picture, which is as wide as the page and goes on from page to page. The
 * picture is stored once, unchanged.
 */
export function buildImagePdf(jpeg: Uint8Array<ArrayBuffer>, width: number, height: number, fileName: string): File {
  const drawnHeight = (height / width) * WIDTH;
  const count = Math.max(1, Math.ceil(drawnHeight / HEIGHT));
  const pages = Array.from({ length: count }, (_, page) => {
    // Points count from the bottom of the page: each page pulls the picture up by one page more.
    const bottom = (page + 1) * HEIGHT - drawnHeight;
    return {
      content: `q\n${WIDTH} 0 0 ${drawnHeight.toFixed(2)} 0 ${bottom.toFixed(2)} cm\n/Im1 Do\nQ\n`,
      resources: `/XObject << /Im1 ${sharedObject(0, count)} >>`,
    };
  });
  const entries = `/Type /XObject /Subtype /Image /Width ${width} /Height ${height} /ColorSpace /DeviceRGB /BitsPerComponent 8 /Filter /DCTDecode`;
  return pdfFile(pages, [{ entries, stream: jpeg }], fileName);
}
