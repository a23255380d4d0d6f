/** The few keys of the dictionary that the first page reads. They come with its code, in every language. */
export const FIRST_TEXTS = {
  en: {
    retry: "Try again",
    ds_retry: "Try again",
    bio_prompt_title: "Unlock with fingerprint",
    bio_use_pin: "Use PIN",
    bio_unlock: "Open with fingerprint",
    bio_pin_changed: "Your PIN has changed. Open with the PIN, then turn fingerprint on again.",
  },
  hi: {
    retry: "फिर कोशिश करें",
    ds_retry: "फिर कोशिश करें",
    bio_prompt_title: "Fingerprint se kholein",
    bio_use_pin: "PIN se kholein",
    bio_unlock: "Fingerprint se kholein",
    bio_pin_changed: "Aapka PIN badal gaya hai. PIN se kholein, phir fingerprint dobara chalu karein.",
  },
  bn: {
    retry: "আবার চেষ্টা করুন",
    ds_retry: "আবার চেষ্টা করুন",
    bio_prompt_title: "ফিঙ্গারপ্রিন্ট দিয়ে খুলুন",
    bio_use_pin: "PIN দিয়ে খুলুন",
    bio_unlock: "ফিঙ্গারপ্রিন্ট দিয়ে খুলুন",
    bio_pin_changed: "আপনার PIN বদলেছে। PIN দিয়ে খুলুন, তারপর ফিঙ্গারপ্রিন্ট আবার চালু করুন।",
  },
  mr: {
    retry: "पुन्हा प्रयत्न करा",
    ds_retry: "पुन्हा प्रयत्न करा",
    bio_prompt_title: "फिंगरप्रिंटने उघडा",
    bio_use_pin: "PIN ने उघडा",
    bio_unlock: "फिंगरप्रिंटने उघडा",
    bio_pin_changed: "तुमचा PIN बदलला आहे. PIN ने उघडा, मग फिंगरप्रिंट पुन्हा चालू करा.",
  },
  es: { retry: "Reintentar" },
  fr: { retry: "Réessayer" },
  de: { retry: "Erneut versuchen" },
  pt: { retry: "Tentar de novo" },
};
