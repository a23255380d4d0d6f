import { GreyText, Heading, Paper } from "@/documents/cards/cardParts";
import QrCode from "@/kit/QrCode";

export interface QrCardProps {
  name: string;
  message: string;
  link: string;
}

const SIZES = {
  counter: { width: 280, code: 180, caption: "स्कैन करके अपना फीडबैक दें" },
  shared: { width: 420, code: 200, caption: "Scan the code to leave your feedback" },
};

/** The card that asks for feedback: to stand on the counter, or to be sent as a picture. */
export function QrCard({ name, message, link, use }: QrCardProps & { use: keyof typeof SIZES }) {
  const { width, code, caption } = SIZES[use];
  return (
    <Paper width={width} margin={24}>
      <div style={{ display: "grid", gap: 12, justifyItems: "center", textAlign: "center" }}>
        <GreyText>FEEDBACK</GreyText>
        <Heading name={name} size={20}>
          {message}
        </Heading>
        <div style={{ padding: 8, border: "2px solid #141414", borderRadius: 16 }}>
          <QrCode text={link} size={code} label="Feedback QR" />
        </div>
        <b>{caption}</b>
      </div>
    </Paper>
  );
}
