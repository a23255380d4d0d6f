export const services = {
  ap_note_optional: "नोंद (ऐच्छिक)",
};
