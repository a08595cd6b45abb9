/** One of the rows, each as likely as its weight says. */
export function pickByWeight<Row extends { weight: number }>(rows: readonly Row[]): Row {
  let left = Math.random() * rows.reduce((sum, { weight }) => sum + weight, 0);
  return rows.find(({ weight }) => (left -= weight) < 0) ?? rows[0];
}
