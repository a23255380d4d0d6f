export const money = {
  as_due_insurance: "बीमा रिन्यू",
  as_due_puc: "PUC रिन्यू",
  as_due_service: "अगली सर्विस",
  as_due_warranty: "वारंटी खत्म",
  as_due_in: "{what} {n} दिन में ({date})",
  as_due_today: "{what} आज",
  as_overdue: "{what} की तारीख {n} दिन पहले निकल गई",
  as_overdue_short: "{n} दिन की देरी",
  as_today: "आज",
  as_in_days: "{n} दिन में",
};
