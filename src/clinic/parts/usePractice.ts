import { specialtyLabel } from "@/store/clinic/specialties";
import { useBiz } from "@/store/useBiz";

/**
 * Who practises here, for headings and papers. What nobody gave is empty; for the name, the specialty and the hours, the
 * screens have words of their own.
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
    specialty: specialtyLabel(config?.primarySpecialty ?? "") || config?.specialization || "",
    timing: config?.clinicTiming || "",
    fee: config?.defaultConsultationFee || 500,
  };
}
