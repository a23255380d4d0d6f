import type { Staff } from "@/store/records/staff";
import { staffColor } from "@/store/staff/colors";
import { inTurn, type Shop } from "./shop";

/** The first of the staff have parties of their own. */
export const SALESMEN = 4;

const NAMES = ["Ravi Kale", "Imran Sayyed", "Sunil Gaikwad", "Deepa Nair", "Meena Bhagat", "Ganesh Lokhande"];

/** The staff, `st_0` onwards. */
export const someStaff = (shop: Shop) => NAMES.map((name, at) => aMember(shop, name, at));

/** The member at a place of the list, without a login yet. */
export const aMember = ({ date }: Shop, name: string, at: number): Staff => ({
  id: `st_${at}`,
  name,
  phone: String(9_600_000_000 + at),
  post: at < SALESMEN ? "Salesman" : inTurn(["Cashier", "Driver"], at),
  salaryType: "monthly",
  salary: 18_000 - (at % 16) * 500,
  joiningDate: date,
  status: "active",
  color: staffColor(at),
  loginEmail: "",
  pinHash: "",
  perms: [],
});
