/** The first three digits of each state's pincodes, from and to, as the portals compare them. */
const AREAS: Record<string, readonly (readonly [from: number, to: number])[]> = {
  "01": [[180, 194]],
  "02": [[171, 177]],
  "03": [[140, 160]],
  "04": [[160, 160]],
  "05": [[244, 263]],
  "06": [[121, 136]],
  "07": [[110, 110]],
  "08": [[301, 345]],
  "09": [[201, 285]],
  "10": [[800, 855]],
  "11": [[737, 737]],
  "12": [[790, 792]],
  "13": [[797, 798]],
  "14": [[795, 795]],
  "15": [[796, 796]],
  "16": [[799, 799]],
  "17": [[793, 794]],
  "18": [[781, 788]],
  "19": [[700, 743]],
  "20": [[813, 835]],
  "21": [[751, 770]],
  "22": [[490, 497]],
  "23": [[450, 488]],
  "24": [[360, 396]],
  "26": [
    [362, 362],
    [396, 396],
  ],
  "27": [[400, 445]],
  "29": [[560, 591]],
  "30": [[403, 403]],
  "31": [[682, 682]],
  "32": [[670, 695]],
  "33": [[600, 643]],
  // Its towns lie within other states: Yanam, Mahe, Puducherry, Karaikal.
  "34": [
    [533, 533],
    [673, 673],
    [605, 605],
    [607, 607],
    [609, 609],
  ],
  "35": [[744, 744]],
  "36": [[500, 509]],
  "37": [[500, 535]],
  "38": [[194, 194]],
};

/** The states in which a pincode can lie: more than one along some borders. */
export const statesOfPin = (pin: string): string[] =>
  Object.keys(AREAS).filter((state) => AREAS[state].some(([from, to]) => isBetween(pin.slice(0, 3), from, to)));

/** Tells whether a pincode can lie in a state; in a territory without pincodes of its own, any can. */
export const isPinOf = (pin: string, state: string): boolean => !(state in AREAS) || statesOfPin(pin).includes(state);

const isBetween = (digits: string, from: number, to: number) => Number(digits) >= from && Number(digits) <= to;
