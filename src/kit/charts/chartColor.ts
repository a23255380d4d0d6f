/** The six colours of the charts in turn, from place 0; then they begin again. */
export const chartColor = (place: number) => `var(--color-chart-${(place % 6) + 1})`;
