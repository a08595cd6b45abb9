/*
 * Forms a party of free people and cast companions, starts an egg escort and directs the
 * companions on each beat. The play function decides whose egg it is, direct hands out the roles
 * of carrier, egg keeper, errand runner and guard, and goTo walks them there by the causeway.
 * Roles are worked out anew on each beat from the run's state, so nothing has to be undone when
 * the egg or the gates change.
 */
import { ESCORT_CROSSINGS } from '#sampleworld/tables/zones/escortRoute';
import { pointAt, progressLimit, project } from '#src/gamedata/escorts/eggRoute';
import type { GroundPoint } from '#src/maps/types';
import { BRIDGE, EGG, GUARD } from '#src/net/packets/game/escorts/dragonEgg';
import { distanceBetween } from '#src/util/distanceBetween';
import { hindranceOf, startEscort } from '../../zone/families/escorts/dragonEgg';
import type { EscortRun } from '../../zone/families/escorts/escort/EscortRun';
import { ESCORT, LAYOUT, TERMS } from '../../zone/families/escorts/escort/terms';
import { Phases } from '../../zone/rules/events/Phases';
import { joinParty, partyOf } from '../../zone/rules/Party';
import type { EventScript } from '../EventScript';
import { type ScriptedPlayer, THINK_MS } from '../ScriptedPlayer';

/** Metres. */
const NEAR = 2;
const WATCH = 16;
const GUARD_POST = { ahead: 4, aside: 2.5 };
const BEFORE_GATE = 0.5;

export const escort: EventScript = {
  ...ESCORT,
  about: 'takes you and a party to the Dragon Arena: lift the egg, or leave it to them and be an escort',
  players: 3,

  async play(stage) {
    const people = stage.people.filter((person) => !hindranceOf(person)).slice(0, TERMS.maxPlayers);
    // People take their places first. If the limit were 5 and three people were free, at most two
    // companions would be cast.
    const company = await stage.cast(Math.min(stage.players, TERMS.maxPlayers - people.length));
    const party = [...people, ...company.map(({ player }) => player)];
    // The companions are checked here too, and an empty party must stop before party[0] is used as
    // its leader.
    if (party.length === 0 || party.some(hindranceOf)) throw new Error('nobody is free to escort the egg');
    for (const member of party.slice(1)) joinParty(party[0], member);
    const run = startEscort(stage.zones, party);

    // A person has the first chance at a resting egg.
    const patience = new Phases(stage.zones, ESCORT);
    let isEggTheirs = false;
    stage.every(THINK_MS, () => {
      if (run.isOver) return stage.end();
      // On offer means that the egg rests and at least one person is still in the run.
      const isOffered = run.egg.state === EGG.RESTING && people.some((person) => run.memberOf(person));
      if (!isOffered) {
        patience.stop();
        // An egg that lies without being on offer is the companions' at once; one that is carried
        // is not.
        isEggTheirs = run.egg.isLying;
      } else if (!isEggTheirs && !patience.current) patience.enter('patience', () => (isEggTheirs = true));
      // Companions get no orders outside the round itself.
      if (run.phases.current === 'round') direct(company, run, isEggTheirs);
    });
    stage.atEnd(() => {
      patience.stop();
      run.end();
      // Their places would be kept, and stand in the way of the next run.
      for (const { player } of company) partyOf(player)?.remove(player);
    });
  },
};

/** The carrier goes as far as the gates allow. Of the others the last stays with the egg, the first run the errands. */
function direct(company: ScriptedPlayer[], run: EscortRun, isEggTheirs: boolean): void {
  const { egg, gates } = run;
  const carrier = company.find(({ player }) => player === egg.carrier);
  // Aims half a metre before the limit and counts as there within another half: with a limit of 40
  // it heads for 39.5 and may stop from 39 on.
  if (carrier) goTo(carrier, pointAt(LAYOUT, progressLimit(LAYOUT, gates) - BEFORE_GATE), BEFORE_GATE);
  const free = company.filter((each) => each !== carrier);
  const errands = errandsOf(run);
  for (const [i, each] of free.entries()) {
    const isNearby = ({ position }: { position: GroundPoint }) =>
      distanceBetween(position, each.player.position) < WATCH;
    // A thief is chased at whatever distance, other foes only within 16 metres. The guardian is
    // left out, as it is dealt with by the lures.
    const threats = run.foes.filter((foe) => foe !== gates.guardian && (foe === egg.thief || isNearby(foe)));
    // Comes before the errands, so a lone free companion sees to the egg first.
    if (isEggTheirs && each === free.at(-1)) {
      if (goTo(each, egg.position)) each.client.eggPickup();
    } else if (errands[i] && !egg.thief) {
      // The errand is done only on a beat that finds the companion already there; until then goTo
      // keeps it walking.
      if (goTo(each, errands[i].at)) errands[i].run(each);
    } else if (!each.fight(threats)) {
      // The post moves along with the egg, 4 metres further on the road. Even places in the list
      // stand 2.5 metres to one side, odd ones to the other.
      const post = pointAt(LAYOUT, project(LAYOUT, egg.position).s + GUARD_POST.ahead);
      goTo(each, { x: post.x + (i % 2 ? 1 : -1) * GUARD_POST.aside, y: post.y });
    }
  }
}

/**
 * The work that opens the way: switches while wards remain and the bridge isn't built, else lures
 * while the guard blocks, else nothing.
 */
function errandsOf({ egg, gates }: EscortRun): { at: GroundPoint; run(by: ScriptedPlayer): void }[] {
  if (egg.wards > 0 && gates.bridgeState !== BRIDGE.BUILT) {
    // A switch that somebody holds already is left alone; the companion just stands by it.
    return LAYOUT.switches.map((at, i) => ({ at, run: ({ client }) => gates.holders[i] || client.eggSwitch(i) }));
  }
  if (gates.guardState !== GUARD.BLOCKING) return [];
  // Lures whose bit is set drop out, but the others keep their own number: a mask of 1 leaves lure
  // 1 as the first errand, and it is still asked for as 1.
  return LAYOUT.lures.flatMap((at, i) =>
    gates.lureMask & (1 << i) ? [] : [{ at, run: ({ client }) => client.eggLure(i) }],
  );
}

/** By the causeway and its bridges, not over the lava. Answers whether it is there. */
function goTo(walker: ScriptedPlayer, target: GroundPoint, near = NEAR): boolean {
  const { position, goal } = walker.player;
  if (distanceBetween(position, target) <= near) return true;
  // Undefined for a place on the causeway itself.
  const [from, to] = [position, target].map(crossingTo);
  // Level with the target's crossing to within 2 metres, or the target needs none.
  const isAbreast = !to || Math.abs(position.y - to.y) <= NEAR;
  // With the same crossing, or none on either side, the way is straight. From beside the causeway
  // one returns to one's own crossing first; on it, one goes to the target's crossing and turns
  // off only when abreast.
  const next = from === to ? target : (from ?? (isAbreast ? target : to));
  // A walk already bound for about the same place isn't started again on each beat.
  if (!goal || distanceBetween(goal, next) > near) walker.walkTo(next);
  return false;
}

/** Where one leaves the causeway for a place beside it. */
function crossingTo(place: GroundPoint): GroundPoint | undefined {
  if (project(LAYOUT, place).d <= LAYOUT.landHalfWidth) return undefined;
  // Sorts a copy, since sort would reorder the shared list. The points themselves aren't copied,
  // which lets goTo compare crossings by identity.
  return [...ESCORT_CROSSINGS].sort((one, other) => distanceBetween(one, place) - distanceBetween(other, place))[0];
}
