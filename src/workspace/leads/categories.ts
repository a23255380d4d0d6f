export interface LeadCategory {
  id: string;
  label: string;
  /** What such businesses are marked with on the map, as key=value. */
  tags: readonly string[];
}

export const LEAD_CATEGORIES: readonly LeadCategory[] = [
  { id: "salon", label: "Salon & Spa", tags: ["shop=beauty", "shop=hairdresser"] },
  { id: "restaurant", label: "Restaurant & Cafe", tags: ["amenity=restaurant", "amenity=cafe", "amenity=fast_food"] },
  {
    id: "clinic",
    label: "Clinic & Doctors",
    tags: ["amenity=clinic", "amenity=doctors", "amenity=dentist", "amenity=hospital"],
  },
  { id: "gym", label: "Gym & Fitness", tags: ["leisure=fitness_centre"] },
  { id: "hotel", label: "Hotel & Stay", tags: ["tourism=hotel", "tourism=guest_house"] },
  { id: "school", label: "School & College", tags: ["amenity=school", "amenity=college"] },
  { id: "auto", label: "Auto Repair", tags: ["shop=car_repair", "shop=car", "shop=motorcycle"] },
  { id: "mobile", label: "Mobile Shops", tags: ["shop=mobile_phone"] },
  { id: "electronics", label: "Electronics", tags: ["shop=electronics", "shop=computer"] },
  { id: "grocery", label: "Grocery & Kirana", tags: ["shop=supermarket", "shop=convenience", "shop=grocery"] },
  { id: "pharmacy", label: "Pharmacy", tags: ["amenity=pharmacy"] },
  { id: "agency", label: "Agencies & Offices", tags: ["office=agency", "office=company", "office=it"] },
];

/** The categories of these ids, in their order; an unknown id is left out. */
export const categoriesOf = (ids: readonly string[]) =>
  ids.flatMap((id) => LEAD_CATEGORIES.filter((category) => category.id === id));

/** The chosen ids after a press on one of them. The last one stays chosen. */
export function toggleCategory(chosen: readonly string[], id: string): readonly string[] {
  if (!chosen.includes(id)) return [...chosen, id];
  return chosen.length > 1 ? chosen.filter((other) => other !== id) : chosen;
}
