/** What the gallery writes into the elements, so that each can be judged in three scripts. */
const SAMPLES = {
  party: ["Jhilmil Kirana", "झिलमिल किराना", "ঝিলমিল কিরানা"],
  otherParty: ["Titli Traders", "तितली ट्रेडर्स", "তিতলি ট্রেডার্স"],
  thirdParty: ["Chutki Stores", "चुटकी स्टोर्स", "চুটকি স্টোর্স"],
  rice: ["Suraj Basmati Rice 25 kg", "सूरज बासमती चावल 25 किलो", "সূরজ বাসমতি চাল 25 কেজি"],
  invoices: ["GST Invoices", "GST बिल", "GST বিল"],
  invoicesSub: ["17 bills this week", "इस हफ़्ते 17 बिल", "এই সপ্তাহে ১৭টি বিল"],
  save: ["Save invoice", "बिल सेव करें", "বিল সেভ করুন"],
  receipt: ["Design receipt", "रसीद बनाएँ", "রসিদ সাজান"],
  deleteSale: ["Delete sale", "बिक्री हटाएँ", "বিক্রি মুছুন"],
  receive: ["Receive", "लें", "নিন"],
  print: ["Print / PDF", "प्रिंट / PDF", "প্রিন্ট / PDF"],
  newInvoice: ["New invoice", "नया बिल", "নতুন বিল"],
  all: ["All", "सभी", "সব"],
  low: ["Low", "कम", "কম"],
  out: ["Out", "ख़त्म", "শেষ"],
  archived: ["Archived", "संग्रहित", "আর্কাইভ"],
  grains: ["Grains", "अनाज", "শস্য"],
  oil: ["Oil", "तेल", "তেল"],
  cash: ["Paid · Cash", "भुगतान · नकद", "পরিশোধ · নগদ"],
  upi: ["Paid · UPI", "भुगतान · UPI", "পরিশোধ · UPI"],
  credit: ["Credit (udhar)", "उधार", "ধার"],
  part: ["Part paid", "आंशिक भुगतान", "আংশিক পরিশোধ"],
  keepParty: ["Save this customer for next time", "ग्राहक को अगली बार के लिए सहेजें", "পরের বারের জন্য গ্রাহক সেভ করুন"],
  billTo: ["Bill to", "बिल किसके नाम", "কার নামে বিল"],
  findParty: ["Search or enter customer name", "ग्राहक का नाम खोजें या लिखें", "গ্রাহকের নাম খুঁজুন বা লিখুন"],
  printsOnBill: ["Prints on the bill.", "बिल पर छपता है।", "বিলে ছাপা হয়।"],
  wrongGstin: ["That GSTIN fails its check digit.", "इस GSTIN का जाँच अंक ग़लत है।", "এই GSTIN-এর যাচাই অঙ্ক ভুল।"],
  rate: ["Rate", "भाव", "দর"],
  unit: ["Unit", "इकाई", "একক"],
  box: ["box of 72", "72 का डिब्बा", "72-এর বাক্স"],
  inStock: ["In stock", "स्टॉक में", "স্টকে আছে"],
  outOfStock: ["Out of stock", "स्टॉक ख़त्म", "স্টক শেষ"],
  lowStock: ["Low stock", "कम स्टॉक", "স্টক কম"],
  udhar: ["Udhar", "उधार", "ধার"],
  dueNote: [
    "Parties without credit days fall due on the bill date.",
    "जिन पार्टियों को उधार के दिन नहीं मिले, उनका बकाया बिल की तारीख़ को देय है।",
    "যাদের ধারের দিন নেই, তাদের বকেয়া বিলের তারিখেই দিতে হয়।",
  ],
  limitNote: [
    "Crosses the credit limit of ₹50,000. You can still save.",
    "₹50,000 की उधार सीमा पार होती है। फिर भी सेव कर सकते हैं।",
    "₹50,000 ধারের সীমা ছাড়িয়ে যায়। তবু সেভ করা যাবে।",
  ],
  storageNote: [
    "This device is out of storage, so anything you add now may not save.",
    "डिवाइस में जगह नहीं बची, इसलिए अभी जोड़ी गई चीज़ें शायद सेव न हों।",
    "ডিভাইসে জায়গা নেই, তাই এখন যা যোগ করবেন তা সেভ নাও হতে পারে।",
  ],
  stockAtCost: ["Stock at cost", "लागत पर स्टॉक", "কেনা দামে স্টক"],
  items: ["248 items", "248 सामान", "248টি জিনিস"],
  profit: ["Profit", "मुनाफ़ा", "লাভ"],
  profitSub: ["after stock and expenses", "स्टॉक और ख़र्च के बाद", "স্টক ও খরচের পরে"],
  loss: ["Loss", "घाटा", "ক্ষতি"],
  lossSub: ["costs beat revenue", "ख़र्च कमाई से ज़्यादा", "আয়ের চেয়ে খরচ বেশি"],
  toCollect: ["To collect", "वसूली बाक़ी", "আদায় বাকি"],
  toCollectSub: ["14 parties owe you", "14 पार्टियों पर बकाया", "14টি পার্টির কাছে পাওনা"],
  taxable: ["Taxable", "कर योग्य", "করযোগ্য"],
  total: ["Total", "कुल", "মোট"],
  date: ["Date", "तारीख़", "তারিখ"],
  entry: ["Entry", "विवरण", "বিবরণ"],
  paid: ["Paid", "भुगतान", "পরিশোধ"],
  balance: ["Balance", "बाक़ी", "বাকি"],
  settled: ["Settled", "चुकता", "মিটেছে"],
  noInvoices: ["No invoices yet", "अभी कोई बिल नहीं", "এখনও কোনো বিল নেই"],
  noInvoicesSub: [
    "Bill a party: stock goes down and any udhar lands in their khata.",
    "किसी पार्टी का बिल बनाएँ: स्टॉक घटेगा और उधार उसके खाते में जुड़ेगा।",
    "কোনো পার্টির বিল করুন: স্টক কমবে আর ধার তার খাতায় উঠবে।",
  ],
  logOut: ["Log out?", "लॉग आउट करें?", "লগ আউট করবেন?"],
  logOutBody: [
    "You will need your PIN to open the app again.",
    "ऐप फिर से खोलने के लिए PIN लगेगा।",
    "অ্যাপ আবার খুলতে PIN লাগবে।",
  ],
  saved: ["Invoice INV-0413 saved", "बिल INV-0413 सेव हुआ", "বিল INV-0413 সেভ হয়েছে"],
  exists: ["Godown Main already exists", "गोदाम Main पहले से है", "গুদাম Main আগে থেকেই আছে"],
  gstinTip: [
    "15-character GSTIN of the buying business. A valid GSTIN makes this a B2B invoice.",
    "ख़रीदार का 15 अक्षरों का GSTIN। सही GSTIN से यह B2B बिल बनता है।",
    "ক্রেতার ১৫ অক্ষরের GSTIN। সঠিক GSTIN থাকলে এটি B2B বিল হয়।",
  ],
} as const;

const LANGS = ["en", "hi", "bn"];

/** The gallery's words in a language. */
export function samplesIn(lang: string): Record<keyof typeof SAMPLES, string> {
  const at = Math.max(0, LANGS.indexOf(lang));
  return Object.fromEntries(Object.entries(SAMPLES).map(([name, texts]) => [name, texts[at]])) as Record<
    keyof typeof SAMPLES,
    string
  >;
}

export type Samples = ReturnType<typeof samplesIn>;
