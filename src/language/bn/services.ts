export const services = {
  ap_note_optional: "নোট (না দিলেও চলবে)",
};
