/** Under this key of the window's own storage, the page of orders leaves the id of the order to bill next. */
export const ORDER_TO_INVOICE = "ravelkit.order.toInvoice";
