import { Component, type ReactNode } from "react";

const LONGEST = 400;

interface PageErrorBoundaryProps {
  children: ReactNode;
  /** For a part of the frame: what is drawn in its place after a crash, until another page opens. */
  instead?: ReactNode;
  path?: string;
}

interface Attempt {
  path?: string;
  crash: string | null;
}

/** Keeps a page that crashes from taking the frame with it. Give it the path as its key: another page starts afresh. */
export class PageErrorBoundary extends Component<PageErrorBoundaryProps, Attempt> {
  override state: Attempt = { crash: null };

  static getDerivedStateFromProps({ path }: PageErrorBoundaryProps, before: Attempt): Attempt | null {
    return path === before.path ? null : { path, crash: null };
  }

  static getDerivedStateFromError(error: unknown) {
    const text = error instanceof Error ? error.stack || error.message : "";
    return { crash: (text || "Unknown error").slice(0, LONGEST) };
  }

  override componentDidCatch(error: unknown) {
    console.error("[ravelkit crash]", error);
  }

  override render() {
    if (this.state.crash === null) return this.props.children;
    if (this.props.instead) return this.props.instead;
    return (
      <div className="card" role="alert">
        <p className="font-bold">
          This page crashed. / <span lang="hi">यह पेज क्रैश हो गया।</span>
        </p>
        <p className="mt-1">
          Go back or reopen — your data is safe. Send this screenshot on Help → WhatsApp. /{" "}
          <span lang="hi">वापस जाओ — डेटा सुरक्षित है।</span>
        </p>
        {/* Scrollable with the keys too. */}
        <pre className="mt-3 overflow-x-auto rounded-md bg-[#17201c] p-3 text-xs text-[#eceae4]" tabIndex={0}>
          {this.state.crash}
        </pre>
      </div>
    );
  }
}
