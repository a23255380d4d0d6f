import { useLayoutEffect, useRef, useState } from "react";
import { pageAt, pageCount, paperPx, shownScale, type Zoom } from "./paperView";
import { useSize } from "./useSize";

/** Zoom and page of a paper preview, which its inline view and its fullscreen pane share. */
export function usePaperView(paperW: number, paperH: number, isFull: boolean) {
  const inlineRef = useRef<HTMLElement>(null);
  const paneRef = useRef<HTMLElement>(null);
  const rooms = { inline: useSize(inlineRef), pane: useSize(paneRef, isFull) };
  const [zoom, setZoom] = useState<Zoom>("fit-page");
  const [measured, setContentHeight] = useState<number>();
  const [wantedPage, setPage] = useState(1);

  const paper = paperPx(paperW, paperH);
  const contentHeight = measured ?? paper.height;
  const scale = shownScale(zoom, paper, (isFull && rooms.pane) || rooms.inline);
  const pages = pageCount(contentHeight, paper);
  const page = Math.min(wantedPage, pages);
  const scrolls = zoom !== "fit-page";

  const goTo = (next: number) => {
    setPage(next);
    const top = (next - 1) * paper.height * scale;
    if (scrolls) (isFull ? paneRef : inlineRef).current?.scrollTo({ top, behavior: "smooth" });
  };
  const onScroll = ({ currentTarget: view }: { currentTarget: HTMLElement }) => {
    const isInFront = view === (isFull ? paneRef : inlineRef).current;
    if (scrolls && isInFront) setPage(pageAt(view.scrollTop, paper.height * scale, pages));
  };

  // Under the fullscreen view the inline one takes that view's scale, and so loses its place.
  const savedOffset = useRef(0);
  const saveOffset = () => void (savedOffset.current = inlineRef.current?.scrollTop ?? 0);
  useLayoutEffect(() => {
    if (!isFull && savedOffset.current > 0) inlineRef.current?.scrollTo({ top: savedOffset.current });
  }, [isFull]);

  const view = { paper, contentHeight, zoom, scale, page, pages, scrolls, setZoom, goTo, onScroll };
  return { view, inlineRef, paneRef, setContentHeight, saveOffset };
}

export type PaperView = ReturnType<typeof usePaperView>["view"];
