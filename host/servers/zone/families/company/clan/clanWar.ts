/*
 * Runs a war in which clans with a house defend crystals there and raid the houses of others.
 * Building a War raises the crystals, marks the clans and starts the clock; a clan's last crystal
 * or the clock leads to end, which undoes all this. The current war is found by its Zones, and
 * late calls compare themselves with that entry before they act. Raids are checked here, while
 * houses.ts remembers whose house the raider is bound for.
 */
import type { Clan } from '#host/servers/Clans';
import { serve } from '#host/servers/PacketServer';
import { EventCreature } from '#host/servers/zone/beings/EventCreature';
import { putUnder } from '#host/servers/zone/rules/events/eventRules';
import { Phases } from '#host/servers/zone/rules/events/Phases';
import { cry } from '#host/servers/zone/rules/notices';
import { isDead, isPlayer } from '#host/servers/zone/rules/presence';
import type { Fighter, Player, ZoneFamily, Zones } from '#host/servers/zone/types';
import { SPOTS } from '#sampleworld/lands/clanhouse/SPOTS';
import { WAR_CRYSTAL } from '#sampleworld/tables/npcs/npcs';
import * as packets from '#src/net/packets/game/company/clanHouse';
import { runOf } from './clanEvent';
import { atHome, houseOf, placeOf, sendToHouse, showOut } from './houses';
import { ENDED } from './WaveRun';

export const CLAN_WAR = { name: 'clanwar', phases: { war: 900 } };

const REFUSED = { NO_WAR: 1, NO_CLAN: 2, NO_HOUSE: 3, NOT_IN_WAR: 4, OWN: 5, WIPED_OUT: 6, UNREACHABLE: 7 } as const;
/** For the clan whose blow ends the war. */
const PRIZE_CP = 1000;

/**
 * Also tells whether a war is still on: one that is no longer entered here counts as over.
 */
const wars = new WeakMap<Zones, War>();

export const warOf = (zones: Zones): War | undefined => wars.get(zones);

/** The war between all clans that own a house. It ends with a clan's last crystal, or with its time. */
export class War {
  /**
   * The keys are the clans that had a house at the start. Fallen crystals stay in the lists, so
   * count with standing.
   */
  readonly crystals = new Map<Clan, EventCreature[]>();
  readonly phases: Phases<'war'>;
  readonly #zones: Zones;

  constructor(zones: Zones) {
    // The older war must end before the new one is entered, or its end would return at once and
    // leave its crystals standing.
    warOf(zones)?.end();
    wars.set(zones, this);
    this.#zones = zones;
    for (const clan of zones.clans.all.filter(({ ownsHouse }) => ownsHouse)) {
      // Marked before the run is ended, so that clanEvent.ts refuses a new start from here on.
      clan.isAtWar = true;
      runOf(clan)?.end(ENDED.WAR);
      this.crystals.set(
        clan,
        SPOTS.crystals.map((spot) => this.#raiseCrystal(clan, spot)),
      );
    }
    this.phases = new Phases(zones, CLAN_WAR);
    this.phases.enter('war', () => this.end());
    // Comes last because tellWar reads the crystals and the time left.
    this.#announce('The Clan War has begun! Rerizo, by the clan house door in Divid Uzodu, opens the way.');
  }

  standing(clan: Clan): EventCreature[] {
    return this.crystals.get(clan)?.filter((crystal) => !isDead(crystal)) ?? [];
  }

  /**
   * The clock and a newer war call this without words and so get the default. A second call does
   * nothing.
   */
  end(result = 'The Clan War is over, and no house has fallen.'): void {
    if (warOf(this.#zones) !== this) return;
    // Removed before the announcement, so that tellWar already reports peace.
    wars.delete(this.#zones);
    this.phases.stop();
    this.#announce(result);
    for (const [clan, crystals] of this.crystals) {
      clan.isAtWar = false;
      for (const crystal of crystals) crystal.remove();
      // Members of the house's own clan may stay; raiders are sent out.
      for (const player of this.#zones.in(houseOf(clan))) if (!atHome(player)) showOut(player);
    }
  }

  #raiseCrystal(clan: Clan, spot: readonly number[]): EventCreature {
    const { npcNo, maxHp } = WAR_CRYSTAL;
    const sight = { isCrystal: 1, clanWarOwner: clan.id, clanWarMaxHp: maxHp, clanWarName: `${clan.name} Crystal` };
    const home = { ...placeOf(spot), radius: 0, npcNo };
    const crystal = new EventCreature(this.#zones, houseOf(clan), home, {
      figures: { maxHp },
      sight,
      givesNothing: true,
    });
    crystal.isHeld = true;
    putUnder(crystal, {
      // Keeps a clan from breaking its own crystals. An attacker who is no player has no clan and
      // is not held off by this.
      wardsOff: (attacker) => this.#clanOf(attacker) === clan,
      // The blow that fells it is still being dealt.
      onFall: (_crystal, victor) => {
        // The victor's clan is noted at the blow itself, before the delay.
        const breaker = this.#clanOf(victor);
        this.#zones.later(0, () => this.#broken(clan, breaker));
      },
    });
    return crystal;
  }

  #clanOf(fighter: Fighter): Clan | undefined {
    return isPlayer(fighter) ? this.#zones.clans.of(fighter.character) : undefined;
  }

  #broken(loser: Clan, breaker: Clan | undefined) {
    // If a clan's last two crystals fall together, both delayed calls find none standing. The
    // first pays the prize and ends the war, and the second stops here.
    if (warOf(this.#zones) !== this) return;
    if (this.standing(loser).length > 0) return this.#announce(`${loser.name} has lost a crystal.`);
    if (breaker) this.#zones.clans.addPoints(breaker, PRIZE_CP);
    this.end(`The house of ${loser.name} has fallen${breaker ? ` to ${breaker.name}` : ''}. The Clan War is over.`);
  }

  #announce(words: string): void {
    for (const player of this.#zones.players) {
      tellWar(player);
      // Players without an index still get the state, but not the cry.
      if (player.objectIdx) cry(player, words);
    }
  }
}

function tellWar(player: Player) {
  const war = warOf(player.zones);
  if (!war) return player.push(packets.clanWarState, { active: false });
  const clans = [...war.crystals.keys()].map((clan) => ({
    clanId: clan.id,
    name: clan.name,
    crystals: war.standing(clan).length,
  }));
  // Rounded up, so 200 ms left is told as 1 second and not as 0.
  player.push(packets.clanWarState, { active: true, secondsLeft: Math.ceil(war.phases.msLeft / 1000), clans });
}

function raid(player: Player, clanId: number) {
  const refuse = (reason: number) => player.push(packets.clanWarDenied, { reason });
  const war = warOf(player.zones);
  const own = player.zones.clans.of(player.character);
  if (!war) return refuse(REFUSED.NO_WAR);
  if (!own) return refuse(REFUSED.NO_CLAN);
  if (!war.crystals.has(own)) return refuse(REFUSED.NO_HOUSE);
  const target = [...war.crystals.keys()].find(({ id }) => id === clanId);
  if (!target) return refuse(REFUSED.NOT_IN_WAR);
  if (target === own) return refuse(REFUSED.OWN);
  // Can be met in the short time between the last crystal's fall and the delayed end of the war.
  if (war.standing(target).length === 0) return refuse(REFUSED.WIPED_OUT);
  if (isDead(player) || !player.objectIdx) return refuse(REFUSED.UNREACHABLE);
  // The target is remembered until arrival, where takeRaid makes the raider's copy that clan's
  // house and not the own one.
  sendToHouse(player, target);
}

export const clanWar: ZoneFamily = {
  /** Whoever came to the game after the war's start would find the crystals, and be forbidden to fight. */
  join(player) {
    if (player.copyNo) tellWar(player);
  },

  answers: [
    serve(packets.clanWarRequestState, tellWar),
    serve(packets.clanWarRaid, (player, { clanId }) => raid(player, clanId)),
  ],
};
