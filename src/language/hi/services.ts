export const services = {
  ap_note_optional: "नोट (ज़रूरी नहीं)",
};
