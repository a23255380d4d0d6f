/** Words that mean the same in a heading, each time after the one that stands for them. */
const SAME = `
  name naam नाम नाव|item items product products goods article maal saman सामान माल वस्तु आइटम|particulars particular|description desc|part parts|pcs piece pieces nag नग
  party ledger account khatedar dukandar पार्टी खाता दुकानदार व्यापारी|customer customers client clients buyer debtor debtors grahak graahak ग्राहक देनदार|supplier suppliers vendor vendors creditor creditors distributor सप्लायर आपूर्तिकर्ता
  qty quantity matra ginti मात्रा गिनती|stock stk स्टॉक|bacha bache bachi bacha बचा बचे शेष|min minimum
  price rate bhav bhaav daam dam kimat keemat दर भाव रेट मूल्य कीमत दाम|sale sales selling sell bech bechne bikri बिक्री बेच बेचने
  purchase purchases purc purch pur buy buying kharid kharidi खरीद खरीदने|cost lagat लागत|wholesale wholesaler ws thok थोक|retail phutkar khudra फुटकर खुदरा
  balance bal baki baaki bakaya बाकी बकाया|outstanding os|due dues|receivable receivables|payable payables|pending unpaid remaining
  udhar udhaar udhari उधार उधारी|jama जमा|lena lene लेना|dena dene देना देय|received recd rcvd|gave diya दिया|got mila मिला
  amount amt rakam rashi राशि रकम|value val|total kul jod कुल जोड़|opening op|closing cl|old purana purani prev previous पुराना पुरानी|new naya naya nayi नया
  no number num नंबर|bill invoice inv बिल|voucher vch|document doc|reference ref|date dt tarikh तारीख दिनांक
  mobile mob cell मोबाइल|phone ph tel telephone फोन फ़ोन|address pata पता|city town shahar शहर|village gaon gaanv गाँव गांव
  gst tax taxes igst जीएसटी|incl inclusive including included|excl exclusive excluding excluded without|percent percentage|unit units uom इकाई|hsn एचएसएन|dr debit|cr credit|ll will|days din दिन`;

const STANDS_FOR = new Map(
  SAME.normalize()
    .trim()
    .split(/[|\n] */)
    .flatMap((group) => group.split(" ").map((word, _, [first]) => [word, first])),
);

/** Beside other words they change nothing. */
const FILLERS = new Set(
  "of the all ka ki ke ab abhi hai hua me mein का की के अभी है में हमें rs inr rupees nos pcs kg your our approx %".split(
    " ",
  ),
);

/** A heading as it is compared: "Tax Rate(%)" is "tax rate", and "PartyName" are two words. */
export const normHeader = (text: string) =>
  text
    .normalize()
    .replace(/(?<=[a-z]{2})(?=[A-Z][a-z]{2})/g, " ")
    .toLowerCase()
    .replace(/\b([a-z])[./](?=[a-z]\b)/g, "$1")
    .replace(/[^\p{L}\p{M}\p{N}%]+/gu, " ")
    .trim()
    .replace(/(?<=.) ?%/g, "");

/** The words of a heading, or of a cell that says what kind of row it is in, each as the one that stands for it. */
export function wordsOf(text: string): string[] {
  const words = normHeader(text).split(" ").filter(Boolean);
  const telling = words.filter((word) => !FILLERS.has(word));
  return (telling.length > 0 ? telling : words).map((word) => STANDS_FOR.get(word) ?? word);
}
