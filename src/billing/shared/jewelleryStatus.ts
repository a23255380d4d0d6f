/** The colour of a jewellery bill's status. */
export const statusTone = (status: string) =>
  status === "paid" ? "green" : status === "partial" ? "amber" : status === "unpaid" ? "red" : "gray";
