import type { Contact } from "@/store/records/parties";
import { aGstin, inTurn, listOf, type Shop } from "./shop";
import { SALESMEN } from "./staff";

/** The party `con_0` gets every 49th bill: among 50,000 bills, its khata has over 2,000 rows. */
export const BIGGEST_PARTY = "Sri Traders";
/** The party `con_1`. */
const HINDI_PARTY = "श्री गणेश किराना भंडार";

const FAMILIES = "Agarwal Bhosale Chavan Deshmukh Gupta Jadhav Joshi Kadam Kulkarni Mehta More Naik Oswal Patel Patil"
  .concat(" Pawar Rathi Reddy Sawant Shah Shaikh Sharma Shetty Shinde Singh Soni Thakur Verma Wagh Yadav")
  .split(" ");
const TRADES = "Kirana,Traders,General Stores,Provisions,Super Market,Agencies,& Sons,Mart,Caterers,Bazaar".split(",");
const TOWNS = [
  ["Kothrud", "Pune 411038", "27"],
  ["Hadapsar", "Pune 411028", "27"],
  ["Chinchwad", "Pune 411033", "27"],
  ["Baramati", "Pune 413102", "27"],
  ["Karad", "Satara 415110", "27"],
  ["Shirur", "Pune 412210", "27"],
  ["Nipani", "Belagavi 591237", "29"],
  ["Wai", "Satara 412803", "27"],
  ["Chakan", "Pune 410501", "27"],
  ["Vapi", "Valsad 396191", "24"],
];

/** The register, `con_0` onwards. Two in three have a GSTIN, some in another state; each lies on a salesman's beat. */
export const someParties = ({ date }: Shop, count: number) =>
  listOf(count, (at): Contact => {
    const round = Math.floor(at / FAMILIES.length);
    const town = (at + Math.floor(round / TRADES.length)) % TOWNS.length;
    const [beat, district, ownState] = TOWNS[town];
    const name = `${inTurn(FAMILIES, at)} ${inTurn(TRADES, at + round)}, ${beat}`;
    return {
      id: `con_${at}`,
      name: [BIGGEST_PARTY, HINDI_PARTY][at] ?? name,
      phone: String(9_800_000_000 + at * 147),
      ...(at % 4 === 0 && { email: `shop${at}@example.com` }),
      address: `${1 + (at % 180)}, Bazaar Peth, ${beat}, ${district}`,
      ...((at % 3 < 2 || ownState !== "27") && { gstin: aGstin(ownState, "AAPFS", at) }),
      priceTier: inTurn(["wholesale", "wholesale", "retail", "distributor"] as const, at),
      creditDays: inTurn([30, 15, 45], at),
      ...(at % 6 === 5 && { creditLimit: 100_000 }),
      ...(at % 7 === 1 && { extraDiscount: 2 }),
      ...(at % 20 === 3 && { openingBalance: 12_500 }),
      salesmanId: `st_${town % SALESMEN}`,
      beat,
      visitDay: (at + round) % 7,
      createdDate: date,
    };
  });
