/** Salary earned for a number of paid days, in whole rupees. A monthly salary counts every month as 30 days. */
export function calcSalary(staff: { salary: number; salaryType?: string }, paidDays: number): number {
  const forDays = staff.salaryType === "daily" ? 1 : 30;
  // Divided last, since the pay of a day is seldom exact: half a rupee would be rounded down.
  return Math.round((Math.round(staff.salary * 100) * paidDays) / (100 * forDays));
}

/** Days to be paid: present and leave count whole, half days half, anything else not. */
export function paidDays(statuses: readonly string[]): number {
  const worth = (status: string) => (status === "present" || status === "leave" ? 1 : status === "half" ? 0.5 : 0);
  return statuses.reduce((days, status) => days + worth(status), 0);
}
