/*
 * Holds the server's latest word on the seasonal events and turns it into answers and texts for
 * the player. Each kind of message enters through its own `apply` method, which updates a map
 * keyed by event id and then emits, so a listener already reads the new values. The reading
 * methods join those maps with the fixed rows of `SEASON_EVENTS`, which supply names, templates
 * and fallback numbers. Importing the module creates the one shared instance, and `reset` empties
 * it between players.
 */
import { ITEMTYPE } from '../../constants/items';
import { RareNotice } from '../../helpers/control/refusals';
import type * as packets from '../../net/packets/game/seasons/season';
import {
  EXCHANGE_OP,
  EXCHANGE_RESULT,
  POINTS_UNKNOWN,
  QUEST_OP,
  QUEST_RESULT,
  type Reward,
} from '../../net/packets/game/seasons/season';
import { EventEmitter } from '../../util/EventEmitter';
import { itemName } from '../bag/items/itemName';
import type { Told } from '../events/EventModel';
import { AUTUMN, HALLOWEEN, HALLOWEEN_ZOMBIE_NPCS, OUTBREAK_MAP, OUTBREAK_QUEST, SEASON_EVENTS } from './SEASON_EVENTS';

const NORMAL_ONLY_TELL_MS = 4000;

export interface Season {
  id: number;
  running: boolean;
  map: number;
  /** The account's; null while the server hasn't told them. */
  points: number | null;
  perKill: number;
}

/**
 * The id is the map's key, and the result goes out with the event only: it belongs to one answer,
 * not to the state that is kept.
 */
export type SeasonQuest = Omit<Told<typeof packets.seasonQuestState>, 'id' | 'result'>;
export type SeasonBoard = Omit<Told<typeof packets.seasonRanks>, 'id'>;

/**
 * Null lets `??` fall back to an older balance, while a real 0 stays 0.
 */
const known = (points: number): number | null => (points === POINTS_UNKNOWN ? null : points);

/**
 * What the server last said of the events of the time of year. It emits `changed`, and after that `gained` (id, points),
 * `quest` (id, result) or `exchange` (id, result, item type, item number); and `board` (id) by itself.
 */
export class _SeasonEvent extends EventEmitter<{
  changed: [];
  gained: [id: number, points: number];
  quest: [id: number, result: number];
  exchange: [id: number, result: number, itemType: number, itemNo: number];
  board: [id: number];
}> {
  readonly EVENTS = SEASON_EVENTS;
  readonly AUTUMN = AUTUMN;
  readonly HALLOWEEN = HALLOWEEN;
  readonly POINTS_UNKNOWN = POINTS_UNKNOWN;
  readonly QUEST_OP = QUEST_OP;
  readonly QUEST_RESULT = QUEST_RESULT;
  readonly EXCHANGE_OP = EXCHANGE_OP;
  readonly EXCHANGE_RESULT = EXCHANGE_RESULT;

  // All by the event's id.
  events = new Map<number, Season>();
  readonly quests = new Map<number, SeasonQuest>();
  readonly rewards = new Map<number, { balance: number | null; items: Reward[] }>();
  readonly boards = new Map<number, SeasonBoard>();

  readonly #needQuest = new RareNotice(NORMAL_ONLY_TELL_MS);
  readonly #normalOnly = new RareNotice(NORMAL_ONLY_TELL_MS);

  /** A broadcast has no points, and leaves known ones alone. */
  applyState({ personal, events }: Told<typeof packets.seasonState>): void {
    const held = this.events;
    // A new map, not a cleared one: the old balances are still read below. An event missing from
    // the message is dropped, along with its points.
    this.events = new Map();
    for (const event of events.filter(({ id }) => this.info(id))) {
      // A personal answer is the last word: without points it turns a held 120 into null. After a
      // broadcast the 120 stays.
      const kept = personal ? null : (held.get(event.id)?.points ?? null);
      this.events.set(event.id, { ...event, points: known(event.points) ?? kept });
    }
    this.emit('changed');
  }

  applyPoints({ id, total, gained }: Told<typeof packets.seasonPoints>): void {
    const event = this.events.get(id);
    if (!event) return;
    // The server's total wins over the sum. Without one, 120 and a gain of 5 make 125, but an
    // unknown balance stays unknown, since 5 alone would pass for the whole.
    event.points = known(total) ?? (event.points === null ? null : event.points + gained);
    this.emit('changed');
    this.emit('gained', id, gained);
  }

  applyQuest({ id, result, ...quest }: Told<typeof packets.seasonQuestState>): void {
    // An event whose row has no quest, such as the autumn one, is ignored without an event being
    // emitted.
    if (!this.questInfo(id)) return;
    this.quests.set(id, quest);
    this.emit('changed');
    this.emit('quest', id, result);
  }

  applyExchange({ id, result, balance, itemType, itemNo, rewards }: Told<typeof packets.seasonRewards>): void {
    const event = this.events.get(id);
    this.rewards.set(id, { balance: known(balance), items: rewards });
    // An unknown balance leaves the event's points as they were, though the rewards entry above
    // then holds null.
    if (event) event.points = known(balance) ?? event.points;
    this.emit('changed');
    this.emit('exchange', id, result, itemType, itemNo);
  }

  applyBoard({ id, ...board }: Told<typeof packets.seasonRanks>): void {
    if (!this.boardInfo(id)) return;
    this.boards.set(id, board);
    this.emit('board', id);
  }

  /** Quest, points and rank are those of whoever has just left. */
  reset(): void {
    // Emptied in place, and one `changed` covers all four.
    for (const table of [this.events, this.quests, this.rewards, this.boards]) table.clear();
    this.emit('changed');
  }

  running(): Season[] {
    // Sorted by id, so the order in which the server lists them doesn't matter.
    return [...this.events.values()].filter(({ running }) => running).sort((one, other) => one.id - other.id);
  }

  isAnyRunning(): boolean {
    return this.running().length > 0;
  }

  needsPoints(): boolean {
    return this.running().some(({ points }) => points === null);
  }

  /**
   * For example "1,2", or an empty string when nothing runs. It changes with the set of running
   * events, not with their points or maps.
   */
  runningKey(): string {
    return this.running()
      .map(({ id }) => id)
      .join();
  }

  info(id: number) {
    return SEASON_EVENTS[id] ?? null;
  }

  mapName(map: number): string {
    return QuestGuide.zoneName(map) || `map ${map}`;
  }

  questMapName(id: number): string {
    return this.mapName(this.events.get(id)?.map ?? OUTBREAK_MAP);
  }

  howText({ id, map }: Pick<Season, 'id' | 'map'>): string {
    const numbers = this.questNumbers(id);
    // A placeholder with no value here would print as "undefined", so a new template may use these
    // names only. Without a quest just the map is filled in, which is all the autumn text asks
    // for.
    const values: Record<string, unknown> = {
      ...numbers,
      map: this.mapName(map),
      npc: this.questInfo(id)?.npc,
      s: numbers?.reward === 1 ? '' : 's',
    };
    return this.info(id)?.how.replace(/\{(\w+)\}/g, (_, name) => String(values[name])) ?? '';
  }

  quest(id: number): SeasonQuest | null {
    return this.quests.get(id) ?? null;
  }

  questInfo(id: number) {
    return this.info(id)?.quest ?? null;
  }

  questNumbers(id: number): { need: number; reward: number } | null {
    const [info, quest] = [this.questInfo(id), this.quest(id)];
    // `||` and not `??`, since a 0 counts as not told: need 0 and reward 2 from the server give 10
    // and 2.
    return info && { need: quest?.need || info.need, reward: quest?.reward || info.reward };
  }

  questStatusText(id: number): string {
    const [info, quest] = [this.questInfo(id), this.quest(id)];
    if (!info || !quest?.active) return '';
    const { kills, need } = quest;
    // Kills beyond the goal aren't shown: 12 of 10 reads "10 / 10".
    return kills >= need
      ? `${info.name}: ${need} / ${need} -- report to ${info.npcShort}`
      : `${info.name}: ${kills} / ${need} Zombies`;
  }

  /**
   * Reads the counts from the stored quest, so it has text only after `applyQuest` has taken an
   * answer for this event. A result without a row gives an empty string.
   */
  questResultText(id: number, result: number): string {
    const [info, quest] = [this.questInfo(id), this.quest(id)];
    if (!info || !quest) return '';
    const [{ name, npc }, { kills, need }, map] = [info, quest, this.questMapName(id)];
    const texts: Record<number, string> = {
      [QUEST_RESULT.ACCEPTED]: `Quest accepted: ${name} -- defeat ${need} Zombies in ${map}, then report back to ${npc}.`,
      [QUEST_RESULT.PROGRESS]: `Zombies defeated: ${kills} / ${need}${kills >= need ? ` -- return to ${npc} in ${map}!` : ''}`,
      [QUEST_RESULT.CLAIMED]: `Quest complete: ${name}.`,
      [QUEST_RESULT.NOT_RUNNING]: 'The outbreak is quiet right now -- come back when the Zombies return.',
      [QUEST_RESULT.TOO_FAR]: `Stand with ${npc} to do that.`,
      [QUEST_RESULT.ALREADY]: `You are already on ${name}.`,
      [QUEST_RESULT.NOT_DONE]: `You have defeated ${kills} of ${need} Zombies so far.`,
      [QUEST_RESULT.NOT_ACTIVE]: `You have not taken ${name}.`,
      [QUEST_RESULT.FAILED]: `${name} is not available right now.`,
    };
    return texts[result] ?? '';
  }

  rewardsFor(id: number) {
    return this.rewards.get(id) ?? null;
  }

  exchangeResultText(id: number, result: number, itemType: number, itemNo: number): string {
    const info = this.info(id);
    if (!info) return '';
    // Also serves results that come without a nameable item.
    const item = itemName({ itemType, itemNo }) || 'that reward';
    const bag = itemType === ITEMTYPE.USE ? 'consumable' : 'equipment';
    const texts: Record<number, string> = {
      [EXCHANGE_RESULT.BOUGHT]: `You received ${item}! Find it in your inventory.`,
      [EXCHANGE_RESULT.POOR]: `Not enough ${info.pointsName} for ${item}.`,
      [EXCHANGE_RESULT.TOO_FAR]: `Stand with ${info.quest?.npc ?? 'the event'} to exchange your ${info.pointsName}.`,
      [EXCHANGE_RESULT.NO_ROOM]: `Your ${bag} bag is full -- make room and try again. Nothing was spent.`,
      [EXCHANGE_RESULT.UNKNOWN]: `${item} is not one of the rewards right now.`,
      [EXCHANGE_RESULT.FAILED]: 'The rewards are not available right now.',
    };
    return texts[result] ?? '';
  }

  boardInfo(id: number) {
    return this.info(id)?.board ?? null;
  }

  boardFor(id: number): SeasonBoard | null {
    return this.boards.get(id) ?? null;
  }

  isHalloweenZombie(object?: { type: string; charIdx?: number } | null): boolean {
    const isOutbreak = this.events.get(HALLOWEEN)?.running === true;
    // An object without a `charIdx` counts as 0, which is not in the list.
    return isOutbreak && object?.type === 'mob' && HALLOWEEN_ZOMBIE_NPCS.includes(object.charIdx ?? 0);
  }

  /** Before its first answer the server alone decides. */
  mayFightZombies(): boolean {
    return this.quest(HALLOWEEN)?.active ?? true;
  }

  tellNeedQuest(): void {
    this.#needQuest.tell(`[Halloween] Take "${OUTBREAK_QUEST.name}" from ${OUTBREAK_QUEST.npc} to fight the zombies.`);
  }

  tellNormalOnly(): void {
    this.#normalOnly.tell('[Halloween] Only normal attacks work on the zombies.');
  }
}

declare global {
  // It has to be `var`: `let` or `const` would not type the property on `globalThis`.
  var SeasonEvent: _SeasonEvent;
}
globalThis.SeasonEvent = new _SeasonEvent();
