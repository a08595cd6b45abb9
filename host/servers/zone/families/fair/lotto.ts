import type { Character } from '#host/servers/Character';
import { serve } from '#host/servers/PacketServer';
import { purse } from '#src/net/packets/game/bag';
import * as packets from '#src/net/packets/game/fair/lotto';
import type { Player, ZoneFamily, Zones } from '../../types';

const ROUND_MS = 10 * 60_000;
const TICKET = { type: 1, maxNumber: 30, picks: 6, cost: 100 };
const FIRST_JACKPOT = 10_000;
const JACKPOT_CAP = 1_000_000;
/** Of the pot, for 0 to 6 right numbers. */
const PRIZE_PERCENT = [0, 0, 0, 1, 5, 20, 100];

/** One for each character, who may be out of the game when the numbers are drawn. */
const tickets = new Map<Character, number[]>();
let jackpot = FIRST_JACKPOT;
let lastDraw: number[] | undefined;

const msLeft = (): number => ROUND_MS - (Date.now() % ROUND_MS);

function drawNumbers(): number[] {
  const numbers = Array.from({ length: TICKET.maxNumber }, (_, i) => i + 1);
  const draw = () => numbers.splice(Math.floor(Math.random() * numbers.length), 1)[0];
  return Array.from({ length: TICKET.picks }, draw).sort((a, b) => a - b);
}

const isValid = (numbers: number[]): boolean =>
  numbers.length === TICKET.picks &&
  new Set(numbers).size === TICKET.picks &&
  numbers.every((number) => number >= 1 && number <= TICKET.maxNumber);

function tellRound(player: Player): void {
  player.push(packets.lottoState, {
    ...{ active: true, ...TICKET, jackpot, jackpotCap: JACKPOT_CAP, prizePct: PRIZE_PERCENT },
    ...{ secondsLeft: Math.ceil(msLeft() / 1000), ticket: tickets.get(player.character) },
    ...{ hasDraw: lastDraw !== undefined, draw: lastDraw },
  });
}

function endRound(zones: Zones): void {
  const draw = drawNumbers();
  const pot = jackpot;
  const entries = [...tickets].map(([character, ticket]) => ({
    character,
    matched: ticket.filter((number) => draw.includes(number)).length,
  }));
  const winner = entries.find(({ matched }) => matched === TICKET.picks)?.character.name;
  lastDraw = draw;
  tickets.clear();
  if (winner) jackpot = FIRST_JACKPOT;
  for (const { character, matched } of entries) {
    const { bag } = character;
    const prize = Math.floor((pot * PRIZE_PERCENT[matched]) / 100);
    bag.money += prize;
    const player = [...zones.players].find((each) => each.character === character);
    player?.push(packets.lottoDraw, { draw, matched, prize, pot, winner });
    player?.push(purse, { money: bag.purse });
  }
}

/** Only a bought ticket is followed by the state of the round. */
function buy(player: Player, numbers: number[]) {
  const { bag } = player.character;
  const refuse = (result: number) => player.push(packets.lottoResult, { result });
  if (tickets.has(player.character)) return refuse(packets.LOTTO_HAVE_TICKET);
  if (!isValid(numbers)) return refuse(packets.LOTTO_BAD_NUMBERS);
  if (!bag.pay(TICKET.cost)) return refuse(packets.LOTTO_POOR);
  if (tickets.size === 0) player.zones.later(msLeft(), () => endRound(player.zones));
  tickets.set(player.character, numbers);
  jackpot = Math.min(JACKPOT_CAP, jackpot + TICKET.cost);
  player.push(purse, { money: bag.purse });
  player.push(packets.lottoResult, { result: packets.LOTTO_OK, ticket: numbers });
  tellRound(player);
}

/** A draw every ten minutes, if anybody has a ticket. */
export const lotto: ZoneFamily = {
  answers: [
    serve(packets.lottoRequestState, tellRound),
    serve(packets.lottoBuyTicket, (player: Player, { numbers }) => buy(player, numbers)),
    serve(packets.lottoQuickPick, (player: Player) => buy(player, drawNumbers())),
  ],
};
