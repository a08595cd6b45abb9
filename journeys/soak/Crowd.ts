/*
 * Fills the lands with scripted players who walk, talk, fight, trade, ride and travel by the throw
 * of shared dice. `gather` brings them in one after the other, hangs listeners on their clients
 * and starts a single timer that gives the turns in rotation. A turn first tallies what the server
 * shows of the member's last deed, then may choose the next. Trades run beside the turns, driven
 * by the packets of both sides. The timer runs until `disperse` is called.
 */
import * as THREE from 'three';
import type { Character } from '#host/servers/Character';
import { ScriptedPlayer } from '#host/servers/events/ScriptedPlayer';
import { makeItem } from '#host/servers/itemRows';
import { restore } from '#host/servers/makeCharacter';
import { makeVeteran } from '#host/servers/makeVeteran';
import type { GameServers } from '#host/servers/startGameServers';
import { PLACES } from '#sampleworld/tables/zones/places';
import { ITEMTYPE } from '#src/constants/items';
import * as codes from '#src/constants/serverCodes';
import type { Mischief } from '../support/Mischief';

export const LANDS = [1, 2] as const;
export const HORSE = 3826;
/** What is traded all evening. Nothing drops it or uses it up, so its number must stay the same. */
export const TOKEN = { itemType: ITEMTYPE.NATURAL, itemNo: 456 } as const;
const TOKENS_EACH = 200;
/** Each member has a turn about that often. */
const TURN_MS = 4000;
const STROLL = 16;
const WORDS = ['Fine evening.', 'Anyone for boars?', 'Buying reeds!', 'Mind the brook.', 'See you below.'];

/**
 * Gives the first matching stack, or -1 when the bag has none.
 */
export const tokenSlot = ({ bag }: Character): number =>
  bag.slots.findIndex((item) => item?.itemType === TOKEN.itemType && item.itemNo === TOKEN.itemNo);

/** A veteran with a horse, and tokens to trade. */
export function equipForEvening(character: Character): void {
  makeVeteran(character).bag.add(makeItem(TOKEN.itemType, TOKEN.itemNo, TOKENS_EACH)!);
  character.mounts = 0x7fff_ffff;
}

/** The scripted players of an evening, who do by chance what players do. */
export class Crowd {
  readonly members: ScriptedPlayer[] = [];
  /** How often the server has confirmed each kind of deed. */
  readonly done = { walk: 0, chat: 0, fight: 0, trade: 0, ride: 0, travel: 0 };
  readonly #dice: Mischief;
  #timer: ReturnType<typeof setInterval> | undefined;
  #turn = 0;

  constructor(dice: Mischief) {
    this.#dice = dice;
  }

  /**
   * Every third member starts in the second land: of sixty, the twenty numbered 2, 5, 8 and so on.
   * Listeners are attached before the timer starts, so no deed of a turn goes uncounted.
   */
  async gather(games: GameServers, size: number): Promise<void> {
    for (let i = 0; i < size; i++) {
      const zoneNo = LANDS[i % 3 === 2 ? 1 : 0];
      const at = { zoneNo, ...this.#near(PLACES[zoneNo].start) };
      const member = await ScriptedPlayer.enter(games, { name: `Guest${i}`, at, prepare: equipForEvening });
      this.#count(member);
      this.tradeWillingly(member);
      this.members.push(member);
    }
    // One tick serves one member. With sixty of them it comes about every 67 ms, and each has its
    // turn again after sixty ticks, or 4 seconds.
    this.#timer = setInterval(() => this.#act(this.members[this.#turn++ % size]), TURN_MS / size);
  }

  /** One token for whatever is offered. */
  tradeWillingly({ client, player }: ScriptedPlayer): void {
    // Both sides run this. The one asked accepts, puts a token in and locks; the one who asked
    // does the same when the acceptance arrives. Each answers the other's lock with EXECUTE, and
    // an EXECUTE that comes in is counted.
    client.on('trade_action', ({ action, objectIdx }) => {
      if (action === codes.TRADE_ACTION_REQUEST) client.tradeReply(codes.TRADE_ACTION_ACCEPT, objectIdx);
      if (action === codes.TRADE_ACTION_REQUEST || action === codes.TRADE_ACTION_ACCEPT) {
        client.tradeAddItem(0, tokenSlot(player.character), 1);
        client.tradeReply(codes.TRADE_ACTION_LOCK, objectIdx);
      }
      if (action === codes.TRADE_ACTION_LOCK) client.tradeReply(codes.TRADE_ACTION_EXECUTE, objectIdx);
      if (action === codes.TRADE_ACTION_EXECUTE) this.done.trade++;
    });
  }

  disperse(): void {
    clearInterval(this.#timer);
  }

  #count({ client, player }: ScriptedPlayer): void {
    // Neighbours hear a line too, so a member counts only what comes back under its own index.
    client.on('chat_say', ({ senderObjectIdx }) => void (senderObjectIdx === player.objectIdx && this.done.chat++));
    client.on('teleport', () => void this.done.travel++);
  }

  #act(member: ScriptedPlayer): void {
    const { client, player } = member;
    const { done } = this;
    // These count turns on which the deed is under way, not separate deeds: a fight that lasts
    // three turns adds 3. It is enough to tell whether a kind has happened at all.
    if (player.goal) done.walk++;
    if (player.foe) done.fight++;
    if (player.mountNpcId) done.ride++;
    // Also the way back for a member who has fallen, hence the `restore` before it is sent. The
    // first land stands twice in the choice, so two picks in three lead there.
    const travel = () => {
      const zoneNo = this.#dice.pick([...LANDS, LANDS[0]]);
      const { x, y } = this.#near(PLACES[zoneNo].start);
      restore(player.character);
      player.zones.send(player, zoneNo, new THREE.Vector2(x, y));
    };
    const walk = () => member.walkTo(this.#near(PLACES[player.zoneNo].start));
    const chat = () => client.chatSay(this.#dice.pick(WORDS));
    const ride = () => client.mountRide(player.mountNpcId ? 0 : HORSE);
    // A mounted member only gets off; the fight has to wait for a later pick.
    const fight = () => (player.mountNpcId ? ride() : member.fight(player.zones.creatures));
    const trade = () => {
      const partner = this.members.find(
        ({ player: other }) => other !== player && player.zones.playerNear(player, other.objectIdx),
      );
      if (partner) client.tradeReply(codes.TRADE_ACTION_REQUEST, partner.player.objectIdx);
    };
    // The fallen travel before anything else. A member with a foe mostly keeps fighting and picks
    // something new only when the dice give 0. Four of the nine entries are walks, which keeps the
    // crowd moving.
    if (player.hp <= 0) travel();
    else if (!player.foe || this.#dice.below(4) === 0)
      this.#dice.pick([walk, walk, walk, walk, chat, fight, trade, ride, travel])();
  }

  /**
   * Spreads places around the given one: a draw of 0 lands 16 short of it on that axis, a draw of
   * 16 right on it.
   */
  #near({ x, y }: { x: number; y: number }) {
    return { x: x + this.#dice.below(2 * STROLL) - STROLL, y: y + this.#dice.below(2 * STROLL) - STROLL };
  }
}
