export const assistant = {
  ai_brief_notif_title: "आपका दिन एक नज़र में",
  ai_brief_collect: "{amt} वसूल करें · {names}",
  ai_brief_reorder: "{n} आइटम कम हो रहे हैं · {names}",
  ai_brief_cheques: "{n} चेक जमा करने हैं · {amt}",
  ai_brief_sales_up: "कल की बिक्री {amt}, पिछले हफ़्ते के उसी दिन से {pct}% ज़्यादा",
  ai_brief_sales_down: "कल की बिक्री {amt}, पिछले हफ़्ते के उसी दिन से {pct}% कम",
  ai_brief_deleted: "कल {n} बिल या बिक्री हटाई गईं",
  ai_brief_gst: "{ret} {n} दिन में भरना है ({date})",
  ai_brief_gst_today: "{ret} आज भरना है",
};
