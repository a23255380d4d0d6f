import type { Staff } from "@/store/records/staff";
import { staffColor } from "@/store/staff/colors";
import type { Shop } from "./shop";

/** The first of the staff have parties of their own. */
export const SALESMEN = 4;

const NAMES = ["Ravi Kale", "Imran Sayyed", "Sunil Gaikwad", "Deepa Nair", "Meena Bhagat", "Ganesh Lokhande"];

/** The staff, `st_0` onwards, none with a login yet. */
export const someStaff = ({ date }: Shop) =>
  NAMES.map((name, at): Staff => ({
    id: `st_${at}`,
    name,
    phone: String(9_600_000_000 + at),
    post: at < SALESMEN ? "Salesman" : ["Cashier", "Driver"][at - SALESMEN],
    salaryType: "monthly",
    salary: 18_000 - at * 500,
    joiningDate: date,
    status: "active",
    color: staffColor(at),
    loginEmail: "",
    pinHash: "",
    perms: [],
  }));
