/** What a reader sees of a printed page or a card: one line for each row or block, a bar after each cell. */
export const textOf = (html: string) =>
  html
    .replace(/^[\s\S]*<div class="page">|<script>.*<\/script>/gs, "")
    .replace(/<\/(td|th)>/g, " | ")
    .replace(/<\/(tr|div|h1)>|<br>/g, "\n")
    .replace(/<[^>]+>/g, "")
    .replace(/\n+/g, "\n");

/** The same as a list of lines, without the bar at their ends. */
export const linesOf = (html: string) =>
  textOf(html)
    .trim()
    .split("\n")
    .map((line) => line.replace(/ \| ?$/, ""));
