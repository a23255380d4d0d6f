/** The questions an owner can choose from to get back in after forgetting the PIN. */
export const SECURITY_QUESTIONS = [
  { id: "mother", label: "Mother's name" },
  { id: "father", label: "Father's name" },
  { id: "sister", label: "Sibling's name" },
  { id: "brother", label: "Sibling's name" },
  { id: "pet", label: "First pet's name" },
  { id: "teacher", label: "Favourite teacher" },
  { id: "place", label: "Favourite place" },
] as const;

/** Why a recovery is refused whose answer does not open the key. */
export const WRONG_ANSWER = "Incorrect answer to security question.";
