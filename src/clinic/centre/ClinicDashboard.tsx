import { Plus } from "lucide-react";
import { useState } from "react";
import { inOneLine } from "@/base/dotted";
import { inr } from "@/base/money";
import { Btn } from "@/kit/Btn";
import { PermittedLink } from "@/navigation/PermittedLink";
import { ClinicAccessGuard } from "../parts/ClinicAccessGuard";
import { ClinicHead } from "../parts/ClinicHead";
import { Counters } from "../parts/Counters";
import { usePractice } from "../parts/usePractice";
import { QueueView } from "../queue/QueueView";
import { collections } from "../queue/todaysQueue";
import { useTodaysQueue } from "../queue/useTodaysQueue";
import { WalkInTokenDesk } from "../queue/WalkInTokenDesk";
import { CentreFoot } from "./CentreFoot";
import { EditDoctors } from "./EditDoctors";
import { AssetsCard, RecallsCard, StockCard } from "./SideCards";

/** The page /clinic, which is also a clinic's home: the day at one glance. */
export function ClinicDashboard() {
  return (
    <ClinicAccessGuard
      why="Clinical records, patient queues, and digital prescriptions are isolated to medical practices."
      words={{
        isNot: "is Not a Healthcare Practice",
        type: "Commercial Workspace",
        demo: "Launch Demo Clinic",
        other: "Switch Workspace",
      }}
    >
      <Centre />
    </ClinicAccessGuard>
  );
}

function Centre() {
  const practice = usePractice("Healthcare Facility");
  const { name, doctor, degrees, regNumber, fee } = practice;
  const specialty = practice.specialty || "General Medicine";
  const timing = practice.timing || "09:30 AM – 01:30 PM, 05:00 PM – 08:30 PM";
  const queue = useTodaysQueue();
  const next = queue.waiting.at(0);
  const inside = queue["in-consultation"].at(0);
  const pending = collections(
    queue.all.filter(({ feePaid }) => !feePaid),
    fee,
  );
  const [isIssuing, setIssuing] = useState(false);

  return (
    <>
      <ClinicHead
        title={name}
        badge="Live OPD Active"
        sub="Clinical Command Centre · Outpatient Queue, Triage & Biomedical Operations"
        action={
          <>
            <Btn icon={<Plus />} onClick={() => setIssuing(true)}>
              Issue OPD Token
            </Btn>
            <PermittedLink className="btn btn-ghost" to="/prescriptions">
              Digital Rx Pad
            </PermittedLink>
            <PermittedLink className="btn btn-ghost" to="/opd">
              Queue Desk
            </PermittedLink>
          </>
        }
      />
      <p className="text-sm text-ink-2 wrap-anywhere">
        <b>{doctor}</b> · {inOneLine(degrees, regNumber, specialty, timing, `OPD Fee: ${inr(fee)}`)} <EditDoctors />
      </p>
      <Counters
        of={[
          [
            "Waiting Lounge",
            queue.waiting.length,
            next ? `Next: Token #${next.tokenNo} (${next.patientName})` : "Queue is fully cleared",
          ],
          [
            "Consulting Chamber",
            inside ? `#${inside.tokenNo}` : "Available",
            inside?.patientName ?? "Chamber ready for next visit",
          ],
          ["Visits Completed", queue.completed.length, "Prescriptions & visits concluded"],
          [
            "Today's Collections",
            inr(collections(queue.all, fee)),
            inOneLine(`${queue.all.length} registered patient visits`, pending > 0 && `${inr(pending)} pending`),
          ],
        ]}
      />
      <div className="grid grid-cols-1 items-start gap-4 min-[1200px]:grid-cols-[minmax(0,1fr)_21rem]">
        <QueueView queue={queue} variant="centre" onIssue={() => setIssuing(true)} />
        <div className="grid grid-cols-1 gap-4">
          <RecallsCard />
          <StockCard />
          <AssetsCard />
        </div>
      </div>
      <CentreFoot>{`${name} · ${specialty.replace(/ Practice$/, "")} Practice`}</CentreFoot>
      <WalkInTokenDesk variant="centre" department={specialty} open={isIssuing} onClose={() => setIssuing(false)} />
    </>
  );
}
