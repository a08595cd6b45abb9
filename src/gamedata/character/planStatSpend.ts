/** The most raises that one plan holds. */
const STAT_SPEND_LIMIT = 1000;
/** The server's ceiling. It is held against the cost, so a plan goes on to the end of that tier. */
const STAT_SERVER_MAX = 370;
const VALUE_PER_POINT = 5;

export interface StatPlan {
  steps: number;
  /** The attribute after them. */
  value: number;
  spent: number;
}

/** The stat points that raise an attribute by one from this invested value. */
export const raisingCost = (value: number): number => Math.floor(value / VALUE_PER_POINT);

/** How far the free points take an attribute. */
export function planStatSpend(invested: number, points: number): StatPlan {
  const plan = { steps: 0, value: invested, spent: 0 };
  while (plan.steps < STAT_SPEND_LIMIT) {
    const cost = raisingCost(plan.value);
    if (cost > raisingCost(STAT_SERVER_MAX) || cost > points - plan.spent) break;
    plan.spent += cost;
    plan.value++;
    plan.steps++;
  }
  return plan;
}
