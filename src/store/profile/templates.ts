/** What the program calls things and offers in a type of business. */
export interface BusinessTemplate {
  id: string;
  name: string;
  tagline: string;
  /** Types of business that use this template when no word in their name decides. */
  forTypes: string[];
  labels: { items: string; addItem: string; stock: string };
  modules: string[];
  features: string[];
  recipeUnits?: string[];
  editorTypes?: string[];
  softwares?: string[];
  skillLevels?: string[];
}

export const WORKSHOP_IDS = [
  "retail",
  "restaurant",
  "school",
  "coaching",
  "agency",
  "jewellery",
  "clinic",
  "salon",
] as const;

export type WorkshopId = (typeof WORKSHOP_IDS)[number];

/** The templates built into the program, in the order of `WORKSHOP_IDS`. */
export const TEMPLATES: readonly (BusinessTemplate & { id: WorkshopId })[] = [
  {
    id: "retail",
    name: "General Store",
    tagline: "The default all-rounder — products, udhar, stock.",
    forTypes: [
      "Kirana & Retail",
      "Wholesale & Distribution",
      "Medical Store",
      "Electronics",
      "Clothing",
      "Hardware",
      "Stationery",
      "Mobile Shop",
      "Manufacturing",
      "Online Brand",
      "Other Business",
    ],
    labels: { items: "Products", addItem: "Add product", stock: "Stock" },
    modules: ["sales", "expenses", "stock", "udhar"],
    features: [
      "Bills at the counter with GST",
      "Stock that follows every bill",
      "Udhar of each customer at a glance",
      "Expenses and profit of the month",
    ],
  },
  {
    id: "restaurant",
    name: "Restaurant & Cafe",
    tagline: "Menu, recipes, live ingredient inventory, sale lock on shortage.",
    forTypes: ["Food & Cafe", "Restaurant / Cafe"],
    labels: { items: "Menu items", addItem: "Add menu item", stock: "Ingredients" },
    modules: ["sales", "expenses", "recipes", "inventory", "analytics"],
    features: [
      "A recipe for every dish",
      "Ingredients go down with each order",
      "A warning before something runs out",
      "The best-selling dishes of the week",
    ],
    recipeUnits: ["g", "kg", "ml", "L", "pcs", "tbsp", "cup"],
  },
  {
    id: "school",
    name: "School",
    tagline: "Classes, sections, students, teachers, timetable.",
    forTypes: ["School", "Education"],
    labels: { items: "Classes", addItem: "Add class", stock: "Seats" },
    modules: ["dashboard", "classes", "sections", "students", "teachers", "subjects", "timetable", "fees", "analytics"],
    features: [
      "Classes with their sections",
      "A timetable without clashes",
      "Attendance of every student",
      "Fees paid and still due",
      "Marks of each exam",
    ],
  },
  {
    id: "coaching",
    name: "Coaching",
    tagline: "Batches, tests, fee collection with defaulters.",
    forTypes: ["Coaching", "Tuition", "Institute"],
    labels: { items: "Courses", addItem: "Add course", stock: "Seats" },
    modules: ["students", "batches", "fees", "tests", "analytics"],
    features: [
      "Students sorted into batches",
      "Fees collected and still due",
      "Reminders to parents",
      "Results of every test",
    ],
  },
  {
    id: "agency",
    name: "Video Editing Agency",
    tagline: "Team skills, project assignment, client notifications.",
    forTypes: ["Agency", "Video Editing", "Services", "Online Brand"],
    labels: { items: "Projects", addItem: "New project", stock: "Capacity" },
    modules: ["team", "projects", "analytics"],
    features: [
      "Editors with their skills and software",
      "Projects with their deadlines",
      "The work of each editor",
      "What is late and what is done",
    ],
    editorTypes: ["Reels/Shorts", "YouTube long-form", "Wedding", "Ads/Commercial", "Gaming", "Vlog", "Corporate"],
    softwares: ["Premiere Pro", "After Effects", "DaVinci Resolve", "Final Cut Pro", "CapCut", "Photoshop", "Blender"],
    skillLevels: ["Beginner", "Intermediate", "Advanced", "Expert"],
  },
  {
    id: "jewellery",
    name: "Jewellery Shop",
    tagline: "Metal, purity, making charges, old-gold exchange and GST jewellery billing.",
    forTypes: ["Jewellery Shop", "Jewellery", "Jeweller", "Gold & Silver", "Gems & Jewellery", "Jewellery Retail"],
    labels: { items: "Items", addItem: "Add item", stock: "Stock" },
    modules: [
      "sales",
      "expenses",
      "staff",
      "attendance",
      "salary",
      "news",
      "calculator",
      "analytics",
      "reports",
      "invoices",
      "crm",
    ],
    features: [
      "Bills by weight and purity",
      "Your own metal rates",
      "Old gold taken in exchange",
      "Making charge and wastage worked out",
      "GST invoices with HSN codes",
    ],
  },
  {
    id: "clinic",
    name: "Clinic & Hospital",
    tagline:
      "OPD queue & token desk, digital Rx prescriptions, patient EHR, vitals, medical billing and IPD bed management.",
    forTypes: [
      "Clinic",
      "Hospital",
      "Doctor",
      "OPD",
      "Nursing Home",
      "Dental Clinic",
      "Dentist",
      "Pathology",
      "Medical Center",
      "Polyclinic",
      "Ayurvedic Clinic",
      "Physiotherapy",
      "Health Care",
    ],
    labels: { items: "Patients", addItem: "Register patient", stock: "Beds" },
    modules: [
      "opd-queue",
      "prescriptions",
      "patients-ehr",
      "billing",
      "ipd-beds",
      "appointments",
      "staff",
      "expenses",
      "invoices",
      "audit",
    ],
    features: [
      "Tokens for the waiting room",
      "Prescriptions ready to print",
      "Every patient's history",
      "Beds free and taken",
      "Bills for visits and treatment",
    ],
  },
  {
    id: "salon",
    name: "Salon, Spa & Wellness",
    tagline: "Client appointments, stylist chair allocation, beauty services, packages and quick checkout.",
    forTypes: [
      "Salon",
      "Beauty Parlour",
      "Hair Salon",
      "Spa",
      "Wellness Center",
      "Nail Art Studio",
      "Makeup Artist",
      "Barbershop",
      "Skin Clinic",
      "Massage Center",
    ],
    labels: { items: "Services", addItem: "Add service", stock: "Inventory" },
    modules: ["appointments", "sales", "invoices", "crm", "staff", "expenses", "inventory", "audit"],
    features: [
      "Bookings for the day",
      "Services with their prices",
      "Clients who come again",
      "Products used and sold",
    ],
  },
];

/** The built-in template of an id; an unknown id gets the general store. */
export function bundledTemplate(id: string): BusinessTemplate {
  return TEMPLATES.find((template) => template.id === id) ?? TEMPLATES[0]!;
}
