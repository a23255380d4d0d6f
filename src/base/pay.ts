/** Salary earned for a number of paid days, in whole rupees. A monthly salary counts every month as 30 days. */
export function calcSalary(staff: { salary: number; salaryType?: string }, paidDays: number): number {
  const perDay = staff.salaryType === "daily" ? staff.salary : staff.salary / 30;
  return Math.round(perDay * paidDays);
}

/** Days to be paid: present and leave count whole, half days half, anything else not. */
export function paidDays(statuses: readonly string[]): number {
  const worth = (status: string) => (status === "present" || status === "leave" ? 1 : status === "half" ? 0.5 : 0);
  return statuses.reduce((days, status) => days + worth(status), 0);
}
