import { expect, it } from "vitest";
import { xmlText } from "../xlsx/xml";
import { numberWords } from "./numberWords";

it.each([
  ['""0.00" Cr"', "3000", "3000 Cr"],
  ['""0.00" Cr"', "-3000", "3000 Cr"],
  ['#,##0.00" Dr";#,##0.00" Cr";0.00', "-5", "5 Cr"],
  ['[>=100000]##\\,##\\,##0.00" Dr";##,##0.00" Dr"', "-5", "-5 Dr"],
  ['0.000\\ "Kgs"', "250.5", "250.5 Kgs"],
  ["#,##0.00;(#,##0.00)", "-5", "-5"],
  ['0"%"', "5", "5"],
  ["dd-mmm-yy", "46300", "46300"],
])("shows with the format %s the number %s as %s", (format, number, shown) => {
  const styles = `<x:numFmts><x:numFmt formatCode="${xmlText(format).replace("&gt;", ">")}" numFmtId="170"/></x:numFmts>
    <x:cellStyleXfs><x:xf numFmtId="0"/></x:cellStyleXfs>
    <x:cellXfs count="2"><x:xf numFmtId="0"/><x:xf fontId="0" numFmtId="170"><x:alignment/></x:xf></x:cellXfs>`;
  expect([numberWords(styles)(number, 1), numberWords(styles)(number, 0)]).toEqual([shown, number]);
});
