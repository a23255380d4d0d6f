import { specialtyLabel } from "@/store/clinic/specialties";
import { useBiz } from "@/store/useBiz";

/**
 * Who practises here, for headings and papers. Degrees and registration number are empty when nobody gave them; so are
 * name and specialty, for which each page has its own word.
 */
export function usePractice() {
  const config = useBiz((state) => state.clinicConfig ?? state.business.clinic);
  const businessName = useBiz((state) => state.business.name);
  return {
    config,
    name: config?.facilityName || businessName,
    doctor: config?.doctorName || "Doctor In-Charge",
    degrees: config?.degrees || "",
    regNumber: config?.regNumber || "",
    specialty: specialtyLabel(config?.primarySpecialty ?? ""),
    timing: config?.clinicTiming || "09:30 AM – 01:30 PM, 05:00 PM – 08:30 PM",
    fee: config?.defaultConsultationFee || 500,
  };
}
