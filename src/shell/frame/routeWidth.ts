const FILLING = /^\/(invoices\/designer|receipt(\/|$))/;
const WIDE = /^\/($|clinic|opd|dispensary|prescriptions|medical-reports|patients|equipment|recalls|specialty|staff)/;

/** How much of the window a page takes: all of it without a header, a wide column or the usual one. */
export function routeWidth(path: string): "full" | "wide" | "standard" {
  if (FILLING.test(path)) return "full";
  return WIDE.test(path) ? "wide" : "standard";
}
