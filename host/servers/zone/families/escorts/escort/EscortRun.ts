/*
 * Runs one party's escort in its own copy of the arena map, from register through countdown and
 * round to the ended phase, after which `end` sends everybody back. It is both the event rules its
 * players are under and the `Arena` that `Egg` and `Gates` call for spawning, announcing and
 * finishing. Hits and falls come in through the rules and are handed on to the egg or the gates.
 * During the round each tick moves the egg, then the gates, and last checks how far the carrier
 * has come.
 */
import * as THREE from 'three';
import { EventCreature } from '#host/servers/zone/beings/EventCreature';
import { TICK_MS } from '#host/servers/zone/const';
import { startFight } from '#host/servers/zone/rules/combat/fighting';
import { copyOf } from '#host/servers/zone/rules/copies';
import { type EventRules, putUnder, release, standUp } from '#host/servers/zone/rules/events/eventRules';
import { Phases } from '#host/servers/zone/rules/events/Phases';
import { Venue } from '#host/servers/zone/rules/events/Venue';
import { isDead, isPlayer } from '#host/servers/zone/rules/presence';
import type { Fighter, Player, Zones } from '#host/servers/zone/types';
import { ESCORT_FOES } from '#sampleworld/tables/zones/escortRoute';
import { clampMove, pointAt, project } from '#src/gamedata/escorts/eggRoute';
import type { GroundPoint } from '#src/maps/types';
import * as packets from '#src/net/packets/game/escorts/dragonEgg';
import { distanceBetween } from '#src/util/distanceBetween';
import { Egg } from './Egg';
import { Gates } from './Gates';
import { cooldownOf, pay } from './pay';
import { EQUAL_FIGURES, ESCORT, LAYOUT, type PhaseName, TERMS } from './terms';
import type { Arena, Member } from './types';

const { EGG, ESCORT_BONUS: BONUS, EGG_FX: FX, ESCORT_MAP, ESCORT_PHASE: PHASE, EGG_REFUSED: REFUSED, GUARD } = packets;

/**
 * The names left out run on other clocks, such as the egg's or that of the raids, and are not
 * phases of the run itself.
 */
const PHASE_CODES: Partial<Record<PhaseName, number>> = {
  register: PHASE.REGISTER,
  countdown: PHASE.COUNTDOWN,
  round: PHASE.ROUND,
  ended: PHASE.ENDED,
};
/** Metres. A carrier is pulled back only from so far outside of what its client allows. */
const STRAY = 1;
const ARRIVAL = { back: 3.5, apart: 1.6 };
const AMBUSH = { ahead: 14, aside: 4, most: 3 };
/** So near to the egg, one has helped it to its ward. */
const ESCORTING = 30;
const WARDS_BEFORE_GUARDIAN = 2;
const FALLEN_MS = 8000;

let lastEventId = 0;

export const termsFor = (player: Player) => ({ ...TERMS, open: true, cooldownLeft: cooldownOf(player) });

/** One party's run, in an arena of its own. It begins once made. A member whose line drops keeps the place. */
export class EscortRun implements EventRules, Arena {
  readonly eventId = ++lastEventId;
  readonly zones: Zones;
  readonly copyNo: number;
  readonly zoneNo: number;
  readonly members: Member[];
  readonly phases: Phases<PhaseName>;
  readonly egg: Egg;
  readonly gates: Gates;
  readonly figures = EQUAL_FIGURES;
  readonly keepsOnFoot = true;
  isOver = false;
  readonly #venue: Venue;
  /**
   * A clock of its own, so that planning an ambush doesn't displace the phase the run is in.
   */
  readonly #raids: Phases<PhaseName>;
  readonly #creatures: EventCreature[] = [];
  /**
   * Furthest point along the route that the egg has been carried to, in the route's own measure.
   * It never goes down.
   */
  #bestS = 0;

  constructor(zones: Zones, party: readonly Player[], copyNo: number) {
    this.zones = zones;
    this.copyNo = copyNo;
    this.zoneNo = copyOf(ESCORT_MAP, copyNo);
    this.phases = new Phases(zones, ESCORT);
    this.#venue = new Venue(zones, ESCORT_MAP, { keepsPlaces: true });
    this.#raids = new Phases(zones, ESCORT);
    // `Egg` reads `zones` from the run while it is being made, so the fields above must be set by
    // now.
    this.egg = new Egg(this);
    this.gates = new Gates(this);
    this.members = party.map((player) => ({
      player,

      deeds: { carryMs: 0, mobKills: 0, recoveries: 0, bonuses: 0 },
    }));
    for (const [i, player] of party.entries()) {
      // Lines the party up centred on the altar: three players stand at -1.6, 0 and 1.6 m, all 3.5
      // m back from it.
      const x = LAYOUT.altar.x + (i - (party.length - 1) / 2) * ARRIVAL.apart;
      putUnder(player, this);
      this.#venue.fetch(player, { x, y: LAYOUT.altar.y - ARRIVAL.back });
    }
    // Each phase starts the next when its time is up; `tick` can cut the registration short.
    this.#enter('register', () => this.#enter('countdown', () => this.#setOff()));
  }

  get present(): Player[] {
    return this.zones.in(this.zoneNo);
  }

  /** Whom the escorts can fight now. */
  get foes(): EventCreature[] {
    return this.#creatures.filter((foe) => foe.objectIdx && !isDead(foe));
  }

  /**
   * Compares characters, because a new login brings a new `Player` object for the same member.
   */
  memberOf({ character }: Player): Member | undefined {
    return this.members.find(({ player }) => player.character === character);
  }

  mayHarm(attacker: Fighter, target: Fighter): boolean {
    // Only players and creatures can harm each other, never two of a kind. The carrier can't
    // strike but can still be struck, which is what cracks the egg.
    return attacker !== this.egg.carrier && isPlayer(attacker) !== isPlayer(target);
  }

  onHit(victim: Fighter): void {
    if (victim === this.egg.carrier) this.egg.crack();
  }

  onFall(victim: Fighter, victor: Fighter): void {
    const { egg, gates } = this;
    // A fallen thief and a fallen carrier both leave the egg on the ground where they were.
    if (victim === egg.carrier || victim === egg.thief) egg.drop();
    if (victim === gates.guardian) gates.openNestGate(GUARD.DEFEATED);
    for (const { player, deeds } of this.members) {
      // Checked when the time is up, not now: by then the run may be over or the player already on
      // their feet.
      if (player === victim) this.zones.later(FALLEN_MS, () => !this.isOver && isDead(player) && standUp(player));
      if (player !== victor) continue;
      deeds.mobKills++;
      // Bonuses are bit flags, so earning one twice changes nothing, while the kills beside them
      // add up.
      deeds.bonuses |= BONUS.defender;
    }
  }

  /** A member has joined a zone: the arena, perhaps on a new line; or another, and so left the run. */
  arrive(player: Player): void {
    const member = this.memberOf(player)!;
    // Held against the number of the map, not of the copy. Copy number and rules sit on the player
    // object, so a new one needs them again.
    if (player.character.zoneNo === ESCORT_MAP) {
      member.player = player;
      player.copyNo = this.copyNo;
      putUnder(player, this);
    } else {
      // Struck before `tellAll`, so that the others get a total without this member.
      this.members.splice(this.members.indexOf(member), 1);
      release(player);
    }
    this.tellAll();
  }

  /** A member goes from the zone, or out of the game. */
  leave(player: Player): void {
    if (player === this.egg.carrier) this.egg.drop();
  }

  /** A request of the round; `deed` answers the reason of its own refusal. */
  act(player: Player, request: number, deed: () => number | undefined): number | undefined {
    if (this.phases.current !== 'round' || player.zoneNo !== this.zoneNo) return REFUSED.NOT_UNDER_WAY;
    if (isDead(player)) return REFUSED.DEAD;
    if (player === this.egg.carrier) return REFUSED.HANDS_FULL;
    // Noted before the deed, since lifting changes the state to carried.
    const wasDropped = this.egg.state === EGG.GROUND;
    const refusal = deed();
    if (refusal) return refusal;
    const { deeds } = this.memberOf(player)!;
    // Switches and lures count as objectives. A pickup earns credit only for a dropped egg, not
    // for one resting at the altar or set down.
    if (request !== packets.EGG_ACT.PICKUP) deeds.bonuses |= BONUS.objectives;
    else if (wasDropped) {
      deeds.bonuses |= BONUS.recovery;
      deeds.recoveries++;
    }
  }

  putDown(player: Player): number | undefined {
    if (player !== this.egg.carrier) return REFUSED.NOT_UNDER_WAY;
    // Setting the egd down is for a member who is the only one online: `act` refuses the carrier,
    // so they need free hands for switches and lures.
    if (this.#online.length > 1) return REFUSED.NOT_ALONE;
    this.egg.setDown();
  }

  tick(): void {
    const { current } = this.phases;
    // Nobody is online any more, so the run ends without the `ended` phase and without pay.
    if (this.#online.length === 0) this.end();
    else if (current === 'register' && this.present.length === this.#online.length) this.phases.finish();
    else if (current === 'round') {
      this.egg.tick(TICK_MS / 1000);
      this.gates.tick();
      // Read after the egg and the gates have ticked, as it may have changed in between.
      if (this.egg.carrier) this.#followCarrier(this.egg.carrier);
    }
  }

  spawn(npcNo: number, { x, y }: GroundPoint): EventCreature {
    const home = { npcNo, x, y, radius: 0, fierce: npcNo === ESCORT_FOES.raider };
    const creature = new EventCreature(this.zones, this.zoneNo, home, { givesNothing: true });
    // Creatures have only this one rule, which sends their falls to the same `onFall` as the
    // players'. That is how the run learns of a slain thief or guardian.
    putUnder(creature, { onFall: (victim, victor) => this.onFall(victim, victor) });
    this.#creatures.push(creature);
    return creature;
  }

  announce(kind: number, pos: GroundPoint, objectIdx = 0, value = 0): void {
    this.tellAll();
    this.zones.tell(this.zoneNo, packets.eggFx, { kind, objectIdx, pos: new THREE.Vector2().copy(pos), value });
  }

  tell(player: Player): void {
    const { current, clock } = this.phases;
    player.push(packets.eggState, {
      ...termsFor(player),
      ...clock,
      ...this.egg.told,
      ...this.gates.told,
      active: true,
      registered: true,
      phase: PHASE_CODES[current ?? 'ended'],
      eventId: this.eventId,
      total: this.#online.length,
      arenaMap: ESCORT_MAP,
      bestS: this.#bestS,
      carrySpeedPercent: 100,
      role: player === this.egg.carrier ? packets.CARRIER_ROLE : 0,
    });
  }

  tellAll(): void {
    for (const player of this.#online) this.tell(player);
  }

  /** The round is over, one way or the other. */
  finish(): void {
    // Leaves a delivered egg's state as it is, and the pay below depends on that. In other cases
    // the egg is set to none, and members are paid as not having delivered.
    this.#clearArena();
    this.#enter('ended', () => this.end());
    for (const member of this.members) {
      // Members who are offline at this moment get no pay.
      if (this.zones.players.has(member.player)) pay(member, this.egg.wards, this.egg.state === EGG.DELIVERED);
    }
  }

  /** Everybody goes back, and nobody who is away wakes up in the arena. */
  end(): void {
    if (this.isOver) return;
    // Set first, so that lookups skip this run and a second call returns at once.
    this.isOver = true;
    this.#clearArena();
    this.phases.stop();
    // Empties the list while going through it, so nobody counts as a member afterwards.
    for (const { player: last } of this.members.splice(0)) {
      release(last);
      // The player object kept here may be from an old line, so the push goes to the one the
      // character has now.
      const player = this.zones.playerOf(last.character);
      player?.push(packets.eggState, { ...termsFor(player), ...this.phases.clock });
    }
    this.#venue.close();
  }

  get #online(): Player[] {
    return this.members.map(({ player }) => player).filter((player) => this.zones.players.has(player));
  }

  #enter(name: PhaseName, next: () => void): void {
    this.phases.enter(name, next);
    this.tellAll();
  }

  #setOff(): void {
    this.#enter('round', () => this.finish());
    this.egg.appear();
    this.#planRaid();
  }

  #clearArena(): void {
    // Comes before the creatures are removed, so that the egg lets go of its thief first.
    this.egg.settle();
    this.#raids.stop();
    // Emptying the list makes a second call harmless: `finish` clears the arena, and `end` does so
    // again later.
    for (const creature of this.#creatures.splice(0)) creature.remove();
  }

  #followCarrier(carrier: Player): void {
    const { egg, gates } = this;
    const { position } = carrier;
    const allowed = clampMove(LAYOUT, gates, position);
    // Up to 1 m outside is tolerated. Beyond that the carrier is moved back and stops walking, and
    // the progress below is measured from the corrected place.
    if (distanceBetween(allowed, position) > STRAY) {
      position.copy(allowed);
      carrier.goal = null;
      carrier.tellAll(packets.eggSnap, { objectIdx: carrier.objectIdx, posTo: position });
    }
    this.memberOf(carrier)!.deeds.carryMs += TICK_MS;
    this.#bestS = Math.max(this.#bestS, project(LAYOUT, position).s);
    // Undefined once all wards are passed; only then can reaching the nest deliver the egg. One
    // ward at most is passed in a tick.
    const next = LAYOUT.checkpoints[egg.wards];
    if (!next) {
      if (position.distanceTo(LAYOUT.nest) <= LAYOUT.nestReach) egg.deliver();
    } else if (this.#bestS >= next.s) {
      egg.passWard();
      if (egg.wards === WARDS_BEFORE_GUARDIAN) gates.wakeGuardian();
      for (const { player, deeds } of this.members) {
        // The carrier stands at distance 0 and so earns this as well.
        if (player.position.distanceTo(position) < ESCORTING) deeds.bonuses |= BONUS.checkpoints;
      }
    }
  }

  /** A raider steps into the carrier's way. */
  #planRaid(): void {
    this.#raids.enter('ambush', () => {
      // Plans the next raid before anything can return, so that raids keep coming even when this
      // one is skipped. `#clearArena` stops the chain.
      this.#planRaid();
      const { carrier } = this.egg;
      // With two players present, no raider comes while two foes are alive; with five, the limit
      // is three.
      if (!carrier || this.foes.length >= Math.min(AMBUSH.most, this.present.length)) return;
      const at = pointAt(LAYOUT, project(LAYOUT, carrier.position).s + AMBUSH.ahead);
      // Spreads raiders up to 4 m to either side: a random value of 0.75 gives 2 m, and 0.5 gives
      // none.
      at.x += AMBUSH.aside * (2 * this.zones.random() - 1);
      startFight(this.zones, this.spawn(ESCORT_FOES.raider, at), carrier);
      this.announce(FX.AMBUSH, at);
    });
  }
}
