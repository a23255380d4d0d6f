import { MemoryRouter } from "react-router";
import { expect, it } from "vitest";
import { userEvent } from "vitest/browser";
import { type Business, EMPTY_BUSINESS } from "@/store/records/business";
import { useBiz } from "@/store/useBiz";
import { draw, erase } from "@/test/draw";
import { previewPage } from "./pages";
import { PANELS } from "./panels/panels";
import { DESIGNER_SECTIONS, type SectionId } from "./sections";
import { useDesigner } from "./useDesigner";

const PIXEL = "data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw==";
const trader: Business = {
  ...EMPTY_BUSINESS,
  name: "Navrangi Traders",
  gstin: "27AAAPN0000A1ZU",
  address: "4 Moti Bazar",
  phone: "9800000369",
  upiId: "navrangi@bank",
  bankName: "State Bank",
  logo: PIXEL,
};

function Section({ id }: { id: SectionId }) {
  const designer = useDesigner();
  const { Panel } = PANELS[id];
  return (
    <>
      <Panel designer={designer} />
      <output id="page">{previewPage(designer.proof).html}</output>
    </>
  );
}

/** Opens a section anew: its controls that are not yet as they could be turned, and the page as it is. */
function open(id: SectionId) {
  erase();
  const place = draw(
    <MemoryRouter>
      <Section id={id} />
    </MemoryRouter>,
  );
  const controls = place.querySelectorAll<HTMLButtonElement | HTMLInputElement | HTMLSelectElement>(
    "button:enabled:not([aria-pressed=true]), .designer-columns button:enabled, input:not([readonly]), textarea, select",
  );
  return { controls: [...controls], page: () => place.querySelector("#page")!.textContent };
}

async function turn(control: HTMLElement) {
  if (control instanceof HTMLSelectElement)
    await userEvent.selectOptions(control, [...control.options].find(({ selected }) => !selected)!.value);
  else if (control.matches("button, [type=checkbox]")) control.click();
  else await userEvent.fill(control, "7");
}

const sections = DESIGNER_SECTIONS.map(({ id }) => id).filter((id) => id !== "templates");

it.each([
  ["a trader", trader],
  ["a jeweller", { ...trader, workshop: "jewellery" }],
])("changes the page of %s with every control", async (_, business) => {
  useBiz.setState({ business, receiptPrefs: {} });
  const idle: string[] = [];
  for (const id of sections)
    for (let at = 0; at < open(id).controls.length; at++) {
      const { controls, page } = open(id);
      const before = page();
      await turn(controls[at]);
      if (page() === before) idle.push(controls[at].ariaLabel ?? controls[at].parentElement!.textContent);
    }
  expect(idle).toEqual([]);
});
