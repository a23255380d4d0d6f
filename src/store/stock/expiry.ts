/** An expiry month as it is printed on goods: "03/2027" for "2027-03". */
export const fmtExpiry = (month: string) => month.split("-").reverse().join("/");
