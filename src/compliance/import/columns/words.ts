import { MEASURE_WORDS, unitIn } from "@/documents/sheets/unitWords";
import type { ImportKind } from "./fields";

/**
 * Words that mean the same in a heading, each time after the one that stands for them. The last rows have what else is
 * written in Marathi, Gujarati, Punjabi, Bengali, Tamil, Telugu, Kannada and Malayalam.
 */
const SAME = `
  name naam नाम नाव નામ|item items product goods material maal saman सामान माल वस्तु आइटम વસ્તુ|medicine medicines|part parts spare spares
  party ledger account khatedar farmer consumer subscriber tenant dukandar vyapari दुकानदार व्यापारी વેપારી पार्टी खाता किसान પાર્ટી|customer cust client buyer debtor debtors student patient grahak graahak देनदार દેવાદાર ग्राहक ગ્રાહક छात्र विद्यार्थी|supplier vendor creditor लेनदार લેણદાર सप्लायर आपूर्तिकर्ता पुरवठादार સપ્લાયર
  qty quantity matra मात्रा ginti गिनती qoh soh|stock stk स्टॉक स्टाक સ્ટોક|available avail avl|remaining left bach बच|min minimum|max maximum
  price rate bhav bhaav daam dam kimat keemat दर भाव ભાવ रेट मूल्य कीमत दाम|sale sales selling sell bech bikri बिक्री बेच વેચાણ|wholesale wholesaler b2b ws thok थोक|retail phutkar futkar khudra फुटकर खुदरा
  purchase purchases purc purch pur buy buying lagat लागत kharid khareed खरीद ખરીદ|landing landed|average avg|dp ndp
  balance bal|outstanding os|due dues|receivable receivables|payable payables
  baki baaki bakaya bakaaya बाकी બાકી बकाया शेष|udhar udhaar udhari उधार उधारी ઉધાર|jama जमा જમા|advance एडवांस अग्रिम एडवान्स એડવાન્સ|received recd rcvd rcd|lena लेना येणे લેવાના|dena देना देणे આપવાના|total kul कुल|new revised naya नया|limit सीमा|shop dukan dukaan दुकान
  amount amt rakam rashi raashi राशि रकम रक्कम રકમ|value val|no number नंबर नं क्र क्रमांक નંબર નં|bill invoice inv बिल બિલ|voucher vch|doc document|ref reference
  mobile mob cell मोबाइल मोबाईल મોબાઇલ મોબાઈલ|phone ph tel telephone फोन फ़ोन|address address1 पता पत्ता સરનામું|village gaon gaanv gaav गाँव गांव गाव ગામ ਪਿੰਡ ಊರು ಗ್ರಾಮ గ్రామం ఊరు ஊர் கிராமம் ഗ്രാമം|city shahar sheher शहर શહેર ਸ਼ਹਿਰ শহর|date dt dated tarikh tareekh तारीख दिनांक તારીખ
  gst tax vat igst जीएसटी|incl sahit saath सहित साथ shamil शामिल|without bina बिना|percent percentage|unit units uom इकाई|mrp एमआरपी|hsn एचएसएन|per प्रति
  name नावे|item वस्तू जिन्नस|customer गिऱ्हाईक|supplier पुरवठेदार|mobile भ्रमणध्वनी|phone दूरध्वनी|balance शिल्लक|baki थकबाकी थकीत|udhar उसनवारी|received मिळाले मिळालेली|dena देय|rs रु रू रुपये रूपये रुपए|total एकूण|stock साठा|qty संख्या|price किंमत किमत|purchase खरेदी|sale विक्री|unit एकक
  item માલ આઇટમ આઈટમ|customer ઘરાક|phone ફોન|udhar ઉધારી|received મળેલ મળેલા મળ્યા|lena લેણા લેણું લેણી લેવાની|dena દેવાના દેવાની આપવાની ચૂકવવાના ચુકવવાના ચૂકવવાની|rs રૂ રૂપિયા|total કુલ ટોટલ|qty જથ્થો|price કિંમત દર રેટ|purchase ખરીદી|unit એકમ યુનિટ|shop દુકાન
  name ਨਾਮ ਨਾਂ ਨਾਂਅ|item ਮਾਲ ਸਮਾਨ ਸਾਮਾਨ ਵਸਤੂ ਆਈਟਮ|party ਪਾਰਟੀ ਦੁਕਾਨਦਾਰ ਵਪਾਰੀ|customer ਗਾਹਕ ਗ੍ਰਾਹਕ|supplier ਸਪਲਾਇਰ ਸਪਲਾਈਰ|mobile ਮੋਬਾਈਲ ਮੋਬਾਇਲ|phone ਫੋਨ ਫ਼ੋਨ|address ਪਤਾ|baki ਬਾਕੀ ਬਕਾਇਆ|udhar ਉਧਾਰ|jama ਜਮ੍ਹਾਂ ਜਮ੍ਹਾ ਜਮਾਂ ਜਮਾ|received ਪ੍ਰਾਪਤ|lena ਲੈਣਾ ਲੈਣੇ|dena ਦੇਣਾ ਦੇਣੇ|amount ਰਕਮ ਰਾਸ਼ੀ|rs ਰੁਪਏ ਰੁ|no ਨੰਬਰ ਨੰ|bill ਬਿੱਲ ਬਿਲ|date ਤਾਰੀਖ ਤਾਰੀਖ਼ ਤਰੀਕ ਮਿਤੀ|total ਕੁੱਲ ਕੁਲ|stock ਸਟਾਕ|qty ਮਾਤਰਾ|price ਰੇਟ ਭਾਅ ਦਰ ਕੀਮਤ ਮੁੱਲ|purchase ਖਰੀਦ ਖ਼ਰੀਦ|sale ਵਿਕਰੀ|unit ਇਕਾਈ ਯੂਨਿਟ|shop ਦੁਕਾਨ
  name নাম|item মাল পণ্য জিনিস আইটেম|party পার্টি দোকানদার ব্যবসায়ী|customer খরিদ্দার খরিদদার খদ্দের ক্রেতা গ্রাহক কাস্টমার|supplier সরবরাহকারী সাপ্লায়ার মহাজন|mobile মোবাইল|phone ফোন|address ঠিকানা|baki বাকি বাকী বকেয়া|udhar ধার উধার|jama জমা|received প্রাপ্ত আদায়|lena পাওনা|dena দেনা|rs টাকা|no নম্বর নাম্বার নং|bill বিল|date তারিখ|total মোট|stock স্টক মজুত মজুদ|price দাম দর মূল্য রেট|purchase ক্রয় কেনা|sale বিক্রয় বিক্রি বেচা|unit একক ইউনিট|shop দোকান
  name பெயர்|item பொருள் பொருளின் பொருட்கள் சரக்கு|customer வாடிக்கையாளர் வாடிக்கையாளரின்|supplier சப்ளையர் விநியோகஸ்தர் வழங்குநர்|mobile மொபைல் கைபேசி அலைபேசி செல்|phone போன் ஃபோன் தொலைபேசி|address முகவரி|baki நிலுவை நிலுவைத் பாக்கி பாக்கித் மீதி மீதித்|udhar கடன்|jama வரவு|received பெற்ற பெறப்பட்ட|lena வர வரவேண்டிய|dena கொடுக்க கொடுக்கவேண்டிய செலுத்த செலுத்தவேண்டிய|amount தொகை பணம்|rs ரூ ரூபாய்|no எண் நம்பர்|bill பில்|date தேதி|total மொத்த மொத்தம் மொத்தத்|stock இருப்பு ஸ்டாக்|qty அளவு எண்ணிக்கை|price விலை ரேட்|purchase கொள்முதல் வாங்கிய|sale விற்பனை|unit அலகு யூனிட்|shop கடை
  name పేరు|item వస్తువు వస్తువుల సరుకు సరుకుల ఐటమ్ ఐటెమ్|customer కస్టమర్ ఖాతాదారు ఖాతాదారుని వినియోగదారు వినియోగదారుని|supplier సరఫరాదారు సరఫరాదారుని సరఫరాదారుడి సప్లయర్|mobile మొబైల్ సెల్|phone ఫోన్|address చిరునామా అడ్రస్|baki బాకీ బకాయి మిగిలిన|udhar అప్పు అరువు ఉద్దెర|jama జమ|received వచ్చిన అందిన|lena రావాల్సిన రావలసిన|dena చెల్లించాల్సిన చెల్లించవలసిన ఇవ్వాల్సిన ఇవ్వవలసిన|amount సొమ్ము డబ్బు|rs రూ రూపాయలు|no నంబర్ నెంబర్ నంబరు నెంబరు నం సంఖ్య|bill బిల్లు బిల్|date తేదీ తేది|total మొత్తం|stock స్టాక్ నిల్వ|qty పరిమాణం|price ధర రేటు రేట్|purchase కొనుగోలు కొన్న|sale అమ్మకం అమ్మకపు అమ్మకాల|unit యూనిట్|shop దుకాణం షాపు
  name ಹೆಸರು|item ವಸ್ತು ವಸ್ತುವಿನ ಸರಕು ಸಾಮಾನು ಐಟಂ|customer ಗ್ರಾಹಕ ಗ್ರಾಹಕರ ಗ್ರಾಹಕರು ಗಿರಾಕಿ|supplier ಪೂರೈಕೆದಾರ ಪೂರೈಕೆದಾರರ ಪೂರೈಕೆದಾರರು ಸರಬರಾಜುದಾರ ಸರಬರಾಜುದಾರರ|mobile ಮೊಬೈಲ್|phone ಫೋನ್ ದೂರವಾಣಿ|address ವಿಳಾಸ|baki ಬಾಕಿ|udhar ಸಾಲ ಉದ್ರಿ|jama ಜಮಾ ಜಮೆ|received ಬಂದ ಸ್ವೀಕರಿಸಿದ|lena ಬರಬೇಕಾದ|dena ಕೊಡಬೇಕಾದ ಪಾವತಿಸಬೇಕಾದ|amount ಮೊತ್ತ ಹಣ|rs ರೂ ರೂಪಾಯಿ|no ಸಂಖ್ಯೆ ನಂಬರ್ ನಂ|bill ಬಿಲ್|date ದಿನಾಂಕ|total ಒಟ್ಟು|stock ಸ್ಟಾಕ್ ದಾಸ್ತಾನು|qty ಪ್ರಮಾಣ|price ದರ ಬೆಲೆ ರೇಟ್|purchase ಖರೀದಿ|sale ಮಾರಾಟ ಮಾರಾಟದ|unit ಘಟಕ ಯೂನಿಟ್|shop ಅಂಗಡಿ
  name പേര്|item സാധനം സാധനങ്ങൾ സാധനത്തിന്റെ ഇനം ഐറ്റം|customer ഉപഭോക്താവ് ഉപഭോക്താവിന്റെ കസ്റ്റമർ കസ്റ്റമറുടെ|supplier വിതരണക്കാരൻ വിതരണക്കാരന്റെ സപ്ലയർ|mobile മൊബൈൽ|phone ഫോൺ|address വിലാസം മേൽവിലാസം|baki ബാക്കി കുടിശ്ശിക കുടിശിക|udhar കടം|jama വരവ്|received ലഭിച്ച കിട്ടിയ|lena കിട്ടാനുള്ള ലഭിക്കാനുള്ള|dena കൊടുക്കാനുള്ള നൽകാനുള്ള|amount തുക|rs രൂപ|no നമ്പർ നമ്പര്|bill ബിൽ ബില്ല്|date തീയതി തിയതി തീയ്യതി|total ആകെ മൊത്തം|stock സ്റ്റോക്ക്|qty അളവ് എണ്ണം|price വില നിരക്ക് റേറ്റ്|purchase വാങ്ങിയ വാങ്ങൽ|sale വിൽപ്പന വിൽപന|unit യൂണിറ്റ്|shop കട കടയുടെ`;
const STANDS_FOR = new Map(
  SAME.normalize()
    .trim()
    .split(/[|\n] */)
    .flatMap((group) => group.split(" ").map((word, _, [first]) => [word, first])),
);

/** "Kharida" and "kharidne" say the same, and so do "बचा" and "बचे". */
const VERB_END = /(?<=^(?:kharid|khareed|bech|bach|खरीद|बेच|बच))(?:n?[aeio]|न?[ाेी])$/;
/** "Of", where it is written into the word before it: "ग्राहकाचे", "ગ્રાહકનું", "গ্রাহকের". */
const OF = /(?:ा?ं?च[ेीा]|નું|ની|નો|ના|ে?র)$/;
function meantBy(written: string) {
  // "ড়" may be one character or two.
  const word = written.normalize();
  return STANDS_FOR.get(word) ?? STANDS_FOR.get(word.replace(VERB_END, "").replace(OF, ""));
}

export const isHeadingWord = (word: string) => meantBy(word.toLowerCase()) !== undefined;

/** The unit that a heading names, whether the app has it or not. "Rate / Bhav" only says it twice. */
export function measureIn(heading?: string): string | undefined {
  const unit = unitIn(heading);
  return unit?.split(" ").some(isHeadingWord) ? undefined : unit;
}

const FILLERS =
  /^(?:abhi|अभी|h[au]mein|हमें|of|the|at|ka|ki|का|की|के|me|mein|में|ਦਾ|ਦੇ|ਦੀ|வேண்டிய|kitn[aei]|कितन[ाेी]|hai|hua|है|हुआ)$/;

const wordsOf = (heading: string) =>
  heading
    // "In stock" is the stock, but "Stock in" is what came in.
    .replace(/\b(?:in|on) (?=(?:hand|stock)\b)/g, "")
    .split(/[ .:,*()_-]+/)
    .filter((word) => word && !FILLERS.test(word))
    .map((word) => meantBy(word) ?? word);

/** A heading in any script in the words that the app knows: "ग्राहक का नाम" is "customer name". */
export const inKnownWords = (heading: string) => wordsOf(heading).join(" ");

/** The same for all headings that say the same, in whatever order: "Selling Rate" and "Price of sale". */
export const meaningOf = (heading: string) => [...new Set(wordsOf(heading))].sort().join(" ");

/** Words that only say whose list it is, or that an amount is one. */
const OWNERS: Record<ImportKind, RegExp> = {
  items: /^(?:item|part|default|full|our|your)$/,
  parties: /^(?:party|customer|member|shop|store|total|net|amount|fees?|full|primary)$/,
  suppliers: /^(?:party|supplier|member|total|net|amount|full|primary)$/,
  bills: /^(?:party|customer|member|full|primary)$/,
};

/** But neither the "no" of a bill nor the size "M". */
const MEASURES = MEASURE_WORDS.filter((word) => word.length > 1 && !isHeadingWord(word));

/** What may follow a heading and change nothing: a currency, a unit, a day. */
const ENDS = new RegExp(
  `(?: (?:${[
    `(?:in )?(?:rs|inr|rupees|units|boxes|bags|${MEASURES.join("|")})`,
    "(?<!(?:qty|quantity) )per (?:pcs?|piece|item|unit|kg)",
    "(?<=\\b(?:price|rate|cost) )(?:(?:per )?(?:unit|each|piece|box|bag|pkt|packet|dozen|case|sq ?ft)|per \\S+)",
    "(?:incl(?:usive|uding)?|excl(?:usive|uding)?|with|without)(?: of)?(?: all)? (?:tax|taxes|gst)",
    "(?<=\\b(?:price|rate|cost) )(?:(?:before|after|plus) (?:tax|taxes|gst)|(?:tax|taxes|gst) (?:extra|included|excluded|paid))",
    "as (?:on|of|at)(?: date| today)?",
    String.raw`(?:(?:on|of|at|from|w ?e ?f) )?(?:\d\d? \w+ (?:20)?\d\d|20\d\d(?: \d\d)?)`,
    "dd mm yy(?:yy)?",
  ].join("|")}))+$`,
);

const LEFT = /^(?:balance|baki|outstanding|remaining|unpaid|due|pending)$/;
const SAYS_NO_MORE =
  /^(?:party|customer|supplier|total|net|amount|udhar|payment|payable|receivable|to|pay|receive|collect|open|sale|purchase)$/;

/** Whether a heading has a word for what is left of a debt, and else only those that change nothing: "Balance to Pay". */
export function isWhatIsLeft(heading: string): boolean {
  const words = wordsOf(inKnownWords(heading.replace(ENDS, "")).replace(/\bbill (?=amount|balance)/, ""));
  return words.some((word) => LEFT.test(word)) && words.every((word) => LEFT.test(word) || SAYS_NO_MORE.test(word));
}

const IN_BRACKETS = /\([^()]*\)|\[[^[\]]*\]/g;
/** Another time, currency or quantity, or two of them, as "(Box/Pcs)". So does any known word, but for these. */
const TELLS_OTHER = new RegExp(
  [
    String.raw`\d(?![\d.]*%)|[$€£]|(?<!(?:\brs|\binr|₹)[. ]*)[/:]`,
    String.raw`\b(?:old|last|previous|usd|dollars?|alt\w*|dealers?|wholesalers?|[cs]gst)\b`,
    String.raw`\b(?:sold|order\w*|issued?|return\w*|damaged?|expired|reserved|blocked|transit|free)\b`,
  ].join("|"),
  "i",
);
const TELLS_NONE = /^(?:gst|incl|without|retail|unit|amount|price|total)$/;

/** A heading without its brackets, if these name no other thing: "(before tax)" and "(+35%)" do not, "(old)" does. */
export function withoutBrackets(heading: string): string | undefined {
  const inside = (heading.match(IN_BRACKETS) ?? []).join(" ").toLowerCase();
  const isOther = wordsOf(inside).some((word) => isHeadingWord(word) && !TELLS_NONE.test(word));
  return isOther || TELLS_OTHER.test(inside) ? undefined : heading.replace(IN_BRACKETS, "").trim();
}

/** What may stand before a price and leaves it that of a sale, or of a purchase. */
const ANY_PRICE = /^(?:unit|standard)$/;

/** The meaning of a heading without the words that change nothing. Any other may, as in "Low stock alert". */
export function coreOf(heading: string, kind: ImportKind): string {
  const words = meaningOf(heading.replace(ENDS, "")).split(" ");
  const isPrice = words.includes("price") || words.includes("cost");
  return words.filter((word) => !OWNERS[kind].test(word) && !(isPrice && ANY_PRICE.test(word))).join(" ");
}

const BOUGHT = /^(?:cost|purchase|landing|supply|supplier)$/;
/** Whether a heading speaks of what is paid for an item. */
export const isOfBuying = (heading: string) => /\b(?:cost|purchase|landing)\b/.test(inKnownWords(heading));

const OF_A_PURCHASE = /^(?:price|per|each|net|basic|base|actual|average|current|last|latest)$/;

/** "cost" for whatever else says only what is paid for an item: "Purchase Cost", "Supplier Price". */
export function asCost(core: string): string {
  const words = core.split(" ");
  const isPaid = words.includes("cost") || (words.includes("price") && words.some((word) => BOUGHT.test(word)));
  return isPaid && words.every((word) => BOUGHT.test(word) || OF_A_PURCHASE.test(word)) ? "cost" : core;
}
