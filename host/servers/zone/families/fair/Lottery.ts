import type { Character } from '#host/servers/Character';
import { oneEach } from '#host/servers/oneEach';
import * as packets from '#src/net/packets/game/fair/lotto';
import { charge, tellPurse } from '../../rules/belongings';
import type { Player, Zones } from '../../types';

const { LOTTO_RESULT } = packets;

const ROUND_MS = 5 * 60_000;
const TICKET = { type: 1, maxNumber: 30, picks: 6, cost: 100 };
const FIRST_JACKPOT = 10_000;
const JACKPOT_CAP = 1_000_000;
/** Of the pot, for 0 to 6 right numbers. */
const PRIZE_PERCENT = [0, 0, 0, 5, 10, 25, 100];

const isValid = (numbers: number[]): boolean =>
  numbers.length === TICKET.picks &&
  new Set(numbers).size === TICKET.picks &&
  numbers.every((number) => number >= 1 && number <= TICKET.maxNumber);

/** The pot and the tickets of one zone server. Each draw opens the next round. */
export class Lottery {
  readonly #zones: Zones;
  /** One for each character, who may be out of the game when the numbers are drawn. */
  readonly #tickets = new Map<Character, number[]>();
  /** Who has asked about the lottery, and so hears of each new round. */
  readonly #followers = new WeakSet<Player>();
  #jackpot = FIRST_JACKPOT;
  #lastDraw?: number[];
  #round = { endsAt: 0 };

  constructor(zones: Zones) {
    this.#zones = zones;
    this.#openRound();
  }

  tell(player: Player): void {
    this.#followers.add(player);
    player.push(packets.lottoState, {
      ...TICKET,
      active: true,
      jackpot: this.#jackpot,
      jackpotCap: JACKPOT_CAP,
      prizePct: PRIZE_PERCENT,
      secondsLeft: Math.max(1, Math.ceil((this.#round.endsAt - this.#zones.now) / 1000)),
      ticket: this.#tickets.get(player.character),
      hasDraw: this.#lastDraw !== undefined,
      draw: this.#lastDraw,
    });
  }

  /** Only a sold ticket is followed by the state of the round. */
  sell(player: Player, numbers = this.#rollNumbers()) {
    const refuse = (result: number) => player.push(packets.lottoResult, { result });
    if (this.#tickets.has(player.character)) return refuse(LOTTO_RESULT.HAVE_TICKET);
    if (!isValid(numbers)) return refuse(LOTTO_RESULT.BAD_NUMBERS);
    if (!charge(player, TICKET.cost)) return refuse(LOTTO_RESULT.POOR);
    this.#tickets.set(player.character, numbers);
    this.#jackpot = Math.min(JACKPOT_CAP, this.#jackpot + TICKET.cost);

    player.push(packets.lottoResult, { result: LOTTO_RESULT.OK, ticket: numbers });
    this.tell(player);
  }

  /** The draw goes out before the next round's state, which no longer knows the ticket that it met. */
  draw(draw = this.#rollNumbers()): void {
    const pot = this.#jackpot;

    const entries = [...this.#tickets].map(([character, ticket]) => ({
      character,
      matched: ticket.filter((number) => draw.includes(number)).length,
    }));
    const winner = entries.find(({ matched }) => matched === TICKET.picks)?.character.name;
    for (const { character, matched } of entries) {
      const prize = Math.floor((pot * PRIZE_PERCENT[matched]) / 100);
      character.bag.money += prize;
      const player = this.#zones.playerOf(character);
      player?.push(packets.lottoDraw, { draw, matched, prize, pot, winner });
      if (player) tellPurse(player);
    }
    if (winner) this.#jackpot = FIRST_JACKPOT;
    this.#lastDraw = draw;
    this.#tickets.clear();
    this.#openRound();
    for (const player of this.#zones.players) if (this.#followers.has(player)) this.tell(player);
  }

  #openRound(): void {
    const round = { endsAt: this.#zones.now + ROUND_MS };
    this.#round = round;
    this.#zones.later(ROUND_MS, () => this.#round === round && this.draw());
  }

  /** Not with the zones' dice, whose seeded order a draw by the clock would upset. */
  #rollNumbers(): number[] {
    const numbers = Array.from({ length: TICKET.maxNumber }, (_, i) => i + 1);
    const take = () => numbers.splice(Math.floor(Math.random() * numbers.length), 1)[0];
    return Array.from({ length: TICKET.picks }, take).sort((a, b) => a - b);
  }
}

/** Its first round opens when somebody first asks. */
export const lotteryOf = oneEach((zones: Zones) => new Lottery(zones));
