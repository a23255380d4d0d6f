/** Words that mean the same in a heading, each time after the one that stands for them. */
const SAME = `
  name naam नाम नाव|item items product products goods article maal saman सामान माल वस्तु आइटम|particulars particular
  party ledger account khatedar dukandar पार्टी खाता दुकानदार व्यापारी|customer customers client buyer debtor grahak graahak ग्राहक देनदार|supplier suppliers vendor creditor distributor सप्लायर आपूर्तिकर्ता
  qty quantity matra ginti मात्रा गिनती|stock stk स्टॉक|bacha bache bachi bacha बचा बचे शेष|min minimum
  price rate bhav bhaav daam dam kimat keemat दर भाव रेट मूल्य कीमत दाम|sale sales selling sell bech bechne bikri बिक्री बेच बेचने
  purchase purchases purc purch pur buy buying kharid kharidi खरीद खरीदने|cost lagat लागत|wholesale wholesaler ws thok थोक|retail phutkar khudra फुटकर खुदरा
  balance bal baki baaki bakaya बाकी बकाया|outstanding os|due dues|receivable receivables|payable payables|pending unpaid remaining
  udhar udhaar udhari उधार उधारी|jama जमा|lena lene लेना|dena dene देना|received recd rcvd|gave diya दिया|got mila मिला
  amount amt rakam rashi राशि रकम|value val|total kul jod कुल जोड़|opening op|closing cl|old purana purani prev previous पुराना पुरानी|new naya naya nayi नया
  no number num नंबर|bill invoice inv बिल|voucher vch|document doc|reference ref|date dt tarikh तारीख दिनांक
  mobile mob cell मोबाइल|phone ph tel telephone फोन फ़ोन|address pata पता|city town shahar शहर|village gaon gaanv गाँव गांव
  gst tax igst जीएसटी|percent percentage|unit units uom इकाई|hsn एचएसएन|dr debit|cr credit|days din दिन`;

const STANDS_FOR = new Map(
  SAME.normalize()
    .trim()
    .split(/[|\n] */)
    .flatMap((group) => group.split(" ").map((word, _, [first]) => [word, first])),
);

/** They change nothing. */
const FILLERS = new Set("of the ka ki ke का की के h rs inr rupees ₹ %".split(" "));

/** A heading as it is compared: "Tax Rate(%)" is "tax rate", and "PartyName" are two words. */
export const normHeader = (text: string) =>
  text
    .normalize()
    .replace(/(?<=[a-z]{2})(?=[A-Z][a-z]{2})/g, " ")
    .toLowerCase()
    .replace(/\b([a-z])[./](?=[a-z]\b)/g, "$1")
    .replace(/[^\p{L}\p{M}\p{N}%]+/gu, " ")
    .replaceAll("%", " %")
    .replace(/ +/g, " ")
    .trim()
    .replaceAll(" %", "")
    .trim();

/** The words of a heading, or of a cell that says what kind of row it is in, each as the one that stands for it. */
export const wordsOf = (text: string): string[] =>
  normHeader(text)
    .split(" ")
    .filter((word) => word && !FILLERS.has(word))
    .map((word) => STANDS_FOR.get(word) ?? word);
