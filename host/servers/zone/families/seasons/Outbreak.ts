/*
 * Runs the Halloween outbreak, in which zombies rise at the graves and a quest pays points for
 * felling them. While an Outbreak lasts, it marks the event as running and counts the kills of
 * active hunters. The hunters' records are kept apart from it, by character, so they outlast it.
 * Paid points go to the account through the calendar, while the sum earned stays with the
 * character for the board.
 */
import type { Character } from '#host/servers/Character';
import { oneEach } from '#host/servers/oneEach';
import { OUTBREAK_NPC } from '#src/constants/npcTypes';
import { HALLOWEEN, HALLOWEEN_ZOMBIE_NPCS, OUTBREAK_MAP } from '#src/gamedata/seasons/SEASON_EVENTS';
import * as packets from '#src/net/packets/game/seasons/season';
import { QUEST_OP, QUEST_RESULT } from '#src/net/packets/game/seasons/season';
import { EventCreature } from '../../beings/EventCreature';
import { type EventRules, putUnder } from '../../rules/events/eventRules';
import { isPlayer } from '../../rules/presence';
import { standsWith } from '../../rules/standsWith';
import type { Fighter, Player, Zones } from '../../types';
import { calendarOf } from './Calendar';

export const QUEST = { need: 5, reward: 10 };
/** Before the cloister, in sight of Vodu. */
const GRAVES = { x: 5196, y: 5170, radius: 10 };
const ZOMBIES = 8;
const RISE_MS = 6000;
const LISTED = 20;

/** What a character has made of the quest. */
interface Hunter {
  /**
   * Goes false when the reward is claimed, though kills keeps its last count until the quest is
   * taken again.
   */
  active: boolean;
  kills: number;
  earned: number;
}

/** All who have ever taken the quest. */
const huntersOf = oneEach((_: Zones) => new Map<Character, Hunter>());

export const hunterOf = ({ zones, character }: Player): Hunter | undefined => huntersOf(zones).get(character);

export function tellQuest(player: Player, result: number): void {
  const { active = false, kills = 0 } = hunterOf(player) ?? {};
  const running = calendarOf(player.zones).isRunning(HALLOWEEN);
  player.push(packets.seasonQuestState, { id: HALLOWEEN, result, active, kills, ...QUEST, running });
}

/** A count that is full is paid also after the outbreak. */
export function answerQuest(player: Player, op: number): number {
  const { zones, character } = player;
  const hunter = hunterOf(player);
  // Any other op just asks how things stand, so it is answered from anywhere.
  if (op !== QUEST_OP.ACCEPT && op !== QUEST_OP.CLAIM) return QUEST_RESULT.STATE;
  if (!standsWith(player, OUTBREAK_NPC)) return QUEST_RESULT.TOO_FAR;
  if (op === QUEST_OP.ACCEPT) {
    if (!calendarOf(zones).isRunning(HALLOWEEN)) return QUEST_RESULT.NOT_RUNNING;
    if (hunter?.active) return QUEST_RESULT.ALREADY;
    // Taking the quest again starts the kills at 0 but keeps what was earned, so a second claim
    // brings it from 10 to 20.
    huntersOf(zones).set(character, { active: true, kills: 0, earned: hunter?.earned ?? 0 });
    return QUEST_RESULT.ACCEPTED;
  }
  if (!hunter?.active) return QUEST_RESULT.NOT_ACTIVE;
  if (hunter.kills < QUEST.need) return QUEST_RESULT.NOT_DONE;
  // Cleared with the payment, so a second claim gets NOT_ACTIVE.
  hunter.active = false;
  hunter.earned += QUEST.reward;
  calendarOf(zones).pay(player, HALLOWEEN, QUEST.reward);
  return QUEST_RESULT.CLAIMED;
}

/** By what was earned, so that spending costs no place. */
export function boardFor(player: Player) {
  const own = hunterOf(player);
  // Equal sums keep the map's order, so whoever took the quest first stands higher. Someone
  // without a record isn't found, and -1 + 1 gives rank 0.
  const ranked = [...huntersOf(player.zones)].sort(([, one], [, other]) => other.earned - one.earned);
  return {
    total: ranked.length,
    myRank: ranked.findIndex(([, hunter]) => hunter === own) + 1,
    myPoints: own?.earned ?? 0,
    rows: ranked.slice(0, LISTED).map(([{ name }, { earned }], i) => ({ rank: i + 1, points: earned, name })),
  };
}

/** Halloween's zombies, who rise again and again. It is on once made. */
export class Outbreak implements EventRules {
  readonly wardsOffSkills = true;
  readonly zombies: EventCreature[] = [];
  readonly #zones: Zones;
  #isOver = false;

  constructor(zones: Zones) {
    this.#zones = zones;
    this.#announce(true);
    for (let grave = 0; grave < ZOMBIES; grave++) this.#raise(grave);
  }

  /**
   * True keeps the attacker off. A hunter with a full count stays active until the claim and may
   * fight on.
   */
  wardsOff(attacker: Fighter): boolean {
    return !(isPlayer(attacker) && hunterOf(attacker)?.active);
  }

  onFall(zombie: Fighter, victor: Fighter): void {
    const grave = this.zombies.findIndex(({ objectIdx }) => objectIdx === zombie.objectIdx);
    // The outbreak may end within these six seconds, and the flag then keeps the zombie from
    // rising after the others were removed.
    this.#zones.later(RISE_MS, () => this.#isOver || this.#raise(grave));
    if (!isPlayer(victor)) return;
    const hunter = hunterOf(victor);
    // The count stops at 5, and further kills send no progress.
    if (!hunter?.active || hunter.kills >= QUEST.need) return;
    hunter.kills++;
    tellQuest(victor, QUEST_RESULT.PROGRESS);
  }

  end(): void {
    this.#isOver = true;
    for (const zombie of this.zombies) zombie.remove();
    this.#announce(false);
  }

  /**
   * The calendar comes first, because tellQuest reads from it whether the event runs.
   */
  #announce(isRunning: boolean): void {
    calendarOf(this.#zones).setRunning(HALLOWEEN, isRunning);
    for (const player of this.#zones.players) tellQuest(player, QUEST_RESULT.STATE);
  }

  #raise(grave: number): void {
    // The remainder goes round the list of kinds: if there were three, grave 4 would get the one
    // at index 1.
    const npcNo = HALLOWEEN_ZOMBIE_NPCS[grave % HALLOWEEN_ZOMBIE_NPCS.length];
    this.zombies[grave] = new EventCreature(this.#zones, OUTBREAK_MAP, { npcNo, ...GRAVES }, { givesNothing: true });
    // Each rising makes a new creature, so these rules have to be set on it anew.
    putUnder(this.zombies[grave], this);
  }
}
