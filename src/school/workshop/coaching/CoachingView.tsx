import { useMemo, useState } from "react";
import { useBiz } from "@/store/useBiz";
import { Tabs } from "../parts/Tabs";
import { BatchDialog, BatchList } from "./Batches";
import { accountsOf } from "./coaching";
import { FeeAnalytics } from "./FeeAnalytics";
import { FeeDialog, FeeList } from "./Fees";
import { StudentDialog, StudentList } from "./Students";

const TABS = ["Students", "Batches", "Fees", "Analytics"] as const;
type Tab = (typeof TABS)[number];

const ADD: Partial<Record<Tab, string>> = { Students: "Add student", Batches: "Add batch", Fees: "Collect fee" };

/** The workspace of a coaching class: its students and batches, who has paid and who has not. */
export function CoachingView() {
  const [tab, setTab] = useState<Tab>("Students");
  const [adding, setAdding] = useState<Tab>();
  const students = useBiz((state) => state.students);
  const fees = useBiz((state) => state.fees);
  const accounts = useMemo(() => accountsOf(students, fees), [students, fees]);
  const close = () => setAdding(undefined);

  return (
    <>
      <Tabs tabs={TABS} value={tab} onChange={setTab} add={ADD[tab]} onAdd={() => setAdding(tab)} />
      {tab === "Students" && <StudentList accounts={accounts} />}
      {tab === "Batches" && <BatchList />}
      {tab === "Fees" && <FeeList />}
      {tab === "Analytics" && <FeeAnalytics accounts={accounts} />}
      <StudentDialog open={adding === "Students"} onClose={close} />
      <BatchDialog open={adding === "Batches"} onClose={close} />
      <FeeDialog open={adding === "Fees"} onClose={close} accounts={accounts} />
    </>
  );
}
