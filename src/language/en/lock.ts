/** Fingerprint unlock. */
export const bio = {
  bio_offer_title: "Open with fingerprint next time?",
  bio_offer_body:
    "No PIN typing: your fingerprint or face unlock opens the app. The PIN still works anytime, and you can turn this off in Settings → Security.",
  bio_offer_yes: "Turn on",
  bio_offer_no: "Not now",
  bio_on_toast: "Fingerprint login is on",
  bio_settings_title: "Fingerprint login",
  bio_settings_sub: "Open the app with your fingerprint or face unlock. The PIN still works.",
  bio_turn_on: "Turn on",
  bio_turn_off: "Turn off",
};

/** Owner PIN recovery. */
export const recover = {
  recover_title: "Recover your PIN",
  recover_methods_question: "Answer your security question to set a new PIN.",
  recover_methods_otp: "Enter the code from your email to set a new PIN.",
  recover_methods_both: "Use your security question or a code from your email.",
  recover_send_code: "Send code",
  recover_question_label: "Security question",
  recover_answer_placeholder: "Your answer",
  recover_verify_answer: "Check answer",
  recover_verify_code: "Check code",
  recover_new_pin: "New PIN",
  recover_new_pin_placeholder: "4–12 digits",
  recover_confirm_pin: "Confirm new PIN",
  recover_reset: "Set new PIN",
  recover_back: "Back to unlock",
  recover_incorrect: "That is not right. Try again.",
  recover_success: "PIN changed. Open the app with your new PIN.",
};

/** Security questions. */
export const sq = {
  sq_mother: "Mother's name",
  sq_father: "Father's name",
  sq_sister: "Sibling's name",
  sq_brother: "Sibling's name",
  sq_pet: "First pet's name",
  sq_teacher: "Favourite teacher",
  sq_place: "Favourite place",
};
