/** What each field of the short product form is for, in English and in Hindi. */
export const PRODUCT_TIPS = {
  name: {
    text: "The item name as sold in shop — shows on bills, receipts and stock.",
    hi: "दुकान में जिस नाम से बिकता है — बिल, रसीद और स्टॉक में यही दिखेगा।",
  },
  sku: {
    text: "Short code for the item (like GR-001). Leave empty to auto-generate. Helps find stock fast.",
    hi: "आइटम का छोटा कोड (जैसे GR-001)। खाली छोड़ें तो अपने आप बन जाएगा।",
  },
  lowAt: {
    text: "When stock falls below this number, the dashboard warns you. Reorder in time, sales never stop.",
    hi: "स्टॉक इस संख्या से कम होते ही डैशबोर्ड पर चेतावनी आएगी। समय पर माल मंगाएं।",
  },
  barcode: {
    text: "The printed code on the packet. Scan it with the camera button, or type it — Scan & sell will match it instantly.",
    hi: "पैकेट पर छपा कोड। कैमरा बटन से स्कैन करें या टाइप करें — Scan & sell तुरंत पहचान लेगा।",
  },
  price: {
    text: "Price you charge the customer. Revenue and profit come from this.",
    hi: "आप ग्राहक से कितने में बेचते हैं। कमाई और मुनाफा इसी से निकलता है।",
  },
  cost: {
    text: "What the item costs you (purchase rate). Sell minus Cost = your profit.",
    hi: "आपको यह आइटम कितने में पड़ा। बिक्री मूल्य − लागत = आपका मुनाफा।",
  },
  stock: {
    text: "How many pieces are in shop right now. Adjust later with +/−, sales reduce it automatically.",
    hi: "अभी दुकान में कितने नग हैं। बाद में +/− से बदलें, बिक्री पर अपने आप घट जाएगा।",
  },
  offerPrice: {
    text: "Optional discounted price shown on your connected website. Leave empty to show the normal price.",
    hi: "वेबसाइट पर दिखने वाला ऑफर मूल्य। खाली छोड़ें तो सामान्य मूल्य दिखेगा।",
  },
};
