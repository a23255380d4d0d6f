import { APP_NAME } from "@/base/config";
import { DECLARATION, SCHEMAS, SPREADSHEET, xmlText } from "./xml";

const OFFICE = `${SCHEMAS}/officeDocument/2006`;
const PACKAGE = `${SCHEMAS}/package/2006`;
const TYPE = "application/vnd.openxmlformats";

/** Where a sheet lies, seen from the workbook. */
export const sheetPath = (at: number) => `worksheets/sheet${at + 1}.xml`;

/** The files that stand around the sheets of a workbook (ECMA-376), by their paths and in their order. */
export function packageParts(sheetNames: readonly string[], title: string): [path: string, xml: string][] {
  const sheets = sheetNames.map((_, at) => sheetPath(at));
  const parts = {
    "[Content_Types].xml": contentTypes(sheets),
    "_rels/.rels": relationships([
      [`${OFFICE}/relationships/officeDocument`, "xl/workbook.xml"],
      [`${PACKAGE}/relationships/metadata/core-properties`, "docProps/core.xml"],
      [`${OFFICE}/relationships/extended-properties`, "docProps/app.xml"],
    ]),
    "docProps/core.xml": coreProperties(title),
    "docProps/app.xml": `<Properties xmlns="${OFFICE}/extended-properties" xmlns:vt="${OFFICE}/docPropsVTypes"><Application>${xmlText(APP_NAME)}</Application></Properties>`,
    "xl/workbook.xml": workbook(sheetNames),
    "xl/_rels/workbook.xml.rels": relationships([
      ...sheets.map((path): Link => [`${OFFICE}/relationships/worksheet`, path]),
      [`${OFFICE}/relationships/styles`, "styles.xml"],
    ]),
    "xl/styles.xml": STYLES,
  };
  return Object.entries(parts).map(([path, xml]) => [path, DECLARATION + xml]);
}

function contentTypes(sheets: string[]): string {
  const part = (path: string, type: string) => `<Override PartName="${path}" ContentType="${TYPE}-${type}+xml"/>`;
  return [
    `<Types xmlns="${PACKAGE}/content-types">`,
    `<Default Extension="rels" ContentType="${TYPE}-package.relationships+xml"/>`,
    '<Default Extension="xml" ContentType="application/xml"/>',
    part("/xl/workbook.xml", "officedocument.spreadsheetml.sheet.main"),
    ...sheets.map((path) => part(`/xl/${path}`, "officedocument.spreadsheetml.worksheet")),
    part("/xl/styles.xml", "officedocument.spreadsheetml.styles"),
    part("/docProps/core.xml", "package.core-properties"),
    part("/docProps/app.xml", "officedocument.extended-properties"),
    "</Types>",
  ].join("");
}

type Link = [type: string, target: string];

function relationships(links: Link[]): string {
  const entries = links.map(
    ([type, target], at) => `<Relationship Id="rId${at + 1}" Type="${type}" Target="${target}"/>`,
  );
  return `<Relationships xmlns="${PACKAGE}/relationships">${entries.join("")}</Relationships>`;
}

function coreProperties(title: string): string {
  return [
    `<cp:coreProperties xmlns:cp="${PACKAGE}/metadata/core-properties" xmlns:dc="http://purl.org/dc/elements/1.1/"`,
    ' xmlns:dcterms="http://purl.org/dc/terms/" xmlns:xsi="http://www.w3.org/2001/XMLSchema-instance">',
    `<dc:title>${xmlText(title)}</dc:title>`,
    `<dc:creator>${xmlText(APP_NAME)}</dc:creator>`,
    `<cp:lastModifiedBy>${xmlText(APP_NAME)}</cp:lastModifiedBy>`,
    `<dcterms:created xsi:type="dcterms:W3CDTF">${new Date().toISOString().slice(0, 19)}Z</dcterms:created>`,
    "</cp:coreProperties>",
  ].join("");
}

function workbook(names: readonly string[]): string {
  const sheets = names.map((name, at) => `<sheet name="${xmlText(name)}" sheetId="${at + 1}" r:id="rId${at + 1}"/>`);
  return `<workbook xmlns="${SPREADSHEET}" xmlns:r="${OFFICE}/relationships"><sheets>${sheets.join("")}</sheets></workbook>`;
}

const FONT = '<sz val="11"/><name val="Calibri"/><family val="2"/>';

/** Three styles of cells: plain, heading (bold on grey) and bold. The format reserves the first two fills. */
const STYLES = [
  `<styleSheet xmlns="${SPREADSHEET}">`,
  `<fonts count="2"><font>${FONT}</font><font><b/>${FONT}</font></fonts>`,
  '<fills count="3"><fill><patternFill patternType="none"/></fill><fill><patternFill patternType="gray125"/></fill>',
  '<fill><patternFill patternType="solid"><fgColor rgb="FFE7E5E0"/><bgColor indexed="64"/></patternFill></fill></fills>',
  '<borders count="1"><border><left/><right/><top/><bottom/><diagonal/></border></borders>',
  '<cellStyleXfs count="1"><xf numFmtId="0" fontId="0" fillId="0" borderId="0"/></cellStyleXfs>',
  '<cellXfs count="3"><xf numFmtId="0" fontId="0" fillId="0" borderId="0" xfId="0"/>',
  '<xf numFmtId="0" fontId="1" fillId="2" borderId="0" xfId="0" applyFont="1" applyFill="1"/>',
  '<xf numFmtId="0" fontId="1" fillId="0" borderId="0" xfId="0" applyFont="1"/></cellXfs>',
  '<cellStyles count="1"><cellStyle name="Normal" xfId="0" builtinId="0"/></cellStyles>',
  "</styleSheet>",
].join("");
