/** Shows the page in its dark or its light colours, the browser's own frame included. */
export function showDark(dark: boolean): void {
  if (typeof document === "undefined") return;
  const page = document.documentElement;
  page.classList.toggle("dark", dark);
  page.style.colorScheme = dark ? "dark" : "only light";
  document.querySelector('meta[name="theme-color"]')?.setAttribute("content", dark ? "#0d0d0f" : "#f7f6f2");
}
