/** What flies when the machine pays. Distances are shares of the stage's width, which is given in pixels. */
import { between, eitherWay, particle, px } from '../prizes/particle';
import { type Point, REELS_CENTRE, SlotLayout } from './SlotLayout';

const SPARKS = 12;
const COINS = 42;
const CONFETTI_COLORS = ['#ffd65a', '#ffe9a6', '#f0a81f', '#6fc3ff', '#b58cff', '#ffffff'];
/** Percent of the stage between which a source throws either way. */
const MIDDLE = { from: 40, to: 60 };

const from = ({ x, y }: Point) => ({ left: `${x}%`, top: `${y}%` });

export function sparkles(width: number): HTMLElement[] {
  return Array.from({ length: SPARKS }, (_, i) => {
    // Twelve even steps of 30 degrees, each turned by a random extra of up to half a radian, so
    // the ring is full but not regular.
    const angle = (2 * Math.PI * i) / SPARKS + between(0, 0.5);
    // On a stage 400 pixels wide a spark flies 80 to 128 pixels.
    const reach = width * between(0.2, 0.32);
    return particle('slot-spark', {
      ...from(REELS_CENTRE),
      goal: `${px(Math.cos(angle) * reach)} ${px(Math.sin(angle) * reach * 0.7)}`,
      delay: `${between(0, 140)}ms`,
    });
  });
}

export function coinShower(width: number): HTMLElement[] {
  const sources = [...SlotLayout.coins, REELS_CENTRE];
  return Array.from({ length: COINS }, (_, i) => {
    // The three sources take turns, which gives each of them 14 of the 42 pieces.
    const source = sources[i % sources.length];
    // The sources near the edges throw outwards: the one at 15% to the left, the one at 82% to the
    // right. The centre, at about 48%, throws either way.
    const side = source.x < MIDDLE.from ? -1 : source.x > MIDDLE.to ? 1 : eitherWay();
    // Every fourth piece is confetti, which makes 10 of them among 32 coins.
    return particle(i % 4 === 3 ? 'slot-confetti' : 'slot-coin', {
      ...from(source),
      travel: px(side * width * between(0.05, 0.31)),
      rise: px(-width * between(0.14, 0.44)),
      fall: px(width * between(0.2, 0.46)),
      turn: `${between(-360, 360)}deg`,
      color: CONFETTI_COLORS[i % CONFETTI_COLORS.length],
      delay: `${between(0, 700)}ms`,
    });
  });
}
