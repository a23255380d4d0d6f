/** Monthly instalment of a loan, with all that is paid back and the interest in it, in whole rupees. */
export function calcEMI(principal: number, annualRate: number, months: number) {
  if (!(principal > 0) || !(months > 0)) return { emi: 0, total: 0, interest: 0 };

  const rate = annualRate / 1200;
  const growth = (1 + rate) ** months;
  const emi = rate === 0 ? principal / months : (principal * rate * growth) / (growth - 1);
  return { emi: Math.round(emi), total: Math.round(emi * months), interest: Math.round(emi * months - principal) };
}

/** What a monthly saving grows to, paid in at the start of each month, in whole rupees. */
export function calcSIP(monthly: number, annualRate: number, years: number) {
  const months = Math.round(12 * years);
  if (!(monthly > 0) || !(months > 0)) return { invested: 0, value: 0, gains: 0 };

  const rate = annualRate / 1200;
  const invested = monthly * months;
  const value = rate === 0 ? invested : (((1 + rate) ** months - 1) / rate) * monthly * (1 + rate);
  return { invested: Math.round(invested), value: Math.round(value), gains: Math.round(value - invested) };
}
