import { SearchInput } from "@/kit/SearchInput";
import { Select } from "@/kit/Select";
import { useT } from "@/language/useT";
import { LEAVE_STATUSES, LEAVE_TYPES, type LeaveAnalysis } from "./leaveAnalysis";
import { isFiltered, type LeaveFilters, NO_FILTERS } from "./leaveRows";

interface RequestFiltersProps {
  analysis: LeaveAnalysis;
  seesAll: boolean;
  /** How many rows pass. */
  found: number;
  filters: Required<LeaveFilters>;
  onChange: (change: LeaveFilters) => void;
}

/** Narrows the table of requests. */
export function RequestFilters({ analysis, seesAll, found, filters, onChange }: RequestFiltersProps) {
  const t = useT();
  const members = analysis.byEmployee.map(({ staffId, name }) => ({ value: staffId, label: name }));
  const departments = analysis.byDepartment.map(({ department }) => ({ value: department, label: department }));
  const labelled = (value: (typeof LEAVE_TYPES | typeof LEAVE_STATUSES)[number]) => ({
    value,
    label: t(`lv_${value}`),
  });
  const choice = (key: keyof LeaveFilters, all: string, options: typeof members) => (
    <Select
      className="min-w-0 grow basis-32"
      aria-label={all}
      value={filters[key]}
      onChange={(value) => onChange({ [key]: value })}
      options={[{ value: "", label: all }, ...options]}
    />
  );

  return (
    <div className="mb-3 flex flex-wrap items-center gap-2">
      <SearchInput
        className="grow basis-64"
        placeholder={t("la_search")}
        value={filters.search}
        onChange={(search) => onChange({ search })}
      />
      {seesAll && choice("staffId", t("la_all_employees"), members)}
      {seesAll && departments.length > 1 && choice("department", t("la_all_departments"), departments)}
      {choice("type", t("la_all_types"), LEAVE_TYPES.map(labelled))}
      {choice("status", t("la_all_statuses"), LEAVE_STATUSES.map(labelled))}
      {isFiltered(filters) && (
        <p className="small flex basis-full items-center gap-3">
          <output>{`${found} / ${analysis.rows.length} ${t("la_records")}`}</output>
          <button type="button" className="link min-h-(--control)" onClick={() => onChange(NO_FILTERS)}>
            {t("la_clear_filters")}
          </button>
        </p>
      )}
    </div>
  );
}
