/*
 * Starts escort runs for parties at the egg master, and passes packets, ticks, arrivals and
 * departures on to the run a player belongs to. A join request goes through `refusalOf`, which
 * judges the whole party, and then to `startEscort`, which makes the run and files it under its
 * `Zones`. Later requests find the run by member through `escortOf`, which skips runs that are
 * over. The run answers a refused request with a reason, and that reason goes back only to the
 * player who asked.
 */
import { serve } from '#host/servers/PacketServer';
import { unixTime } from '#host/servers/unixTime';
import { DRAGON_EGG_MASTER_NPC } from '#src/constants/npcTypes';
import * as packets from '#src/net/packets/game/escorts/dragonEgg';
import { isInEvent, rulesOf } from '../../rules/events/eventRules';
import { partyOf } from '../../rules/Party';
import { isDead } from '../../rules/presence';
import { isRiding } from '../../rules/riding';
import { standsWith } from '../../rules/standsWith';
import type { Player, ZoneFamily, Zones } from '../../types';
import { Delivery } from './Delivery';
import { EscortRun, termsFor } from './escort/EscortRun';
import { cooldownOf } from './escort/pay';
import { LAYOUT, TERMS } from './escort/terms';

const { ESCORT_DENIED: DENIED, EGG_REFUSED: REFUSED } = packets;

const runs = new WeakMap<Zones, EscortRun[]>();

/**
 * The filter hides ended runs at once; they leave the map itself when `startEscort` stores the
 * filtered list with the next run.
 */
const runsIn = (zones: Zones): EscortRun[] => runs.get(zones)?.filter(({ isOver }) => !isOver) ?? [];

export const escortOf = (player: Player): EscortRun | undefined =>
  runsIn(player.zones).find((run) => run.memberOf(player));

/** Whoever calls it has judged the party. */
export function startEscort(zones: Zones, party: readonly Player[]): EscortRun {
  const running = runsIn(zones);
  // Takes the lowest free number: with copies 1 and 3 running, the new run gets 2. The number
  // picks the arena's zone, so two live runs must not share one.
  let copyNo = 1;
  while (running.some((run) => run.copyNo === copyNo)) copyNo++;
  const run = new EscortRun(zones, party, copyNo);
  runs.set(zones, [...running, run]);
  return run;
}

/** Why somebody can't come along. */
export function hindranceOf(player: Player): number | undefined {
  if (!player.zones.players.has(player)) return DENIED.OFFLINE;
  if (escortOf(player)) return DENIED.ON_A_RUN;
  if (!player.objectIdx) return DENIED.LOADING;
  // Asked before the general `isInEvent`, so that a courier gets the more exact reason.
  if (rulesOf(player) instanceof Delivery) return DENIED.COURIER;
  if (isInEvent(player)) return DENIED.IN_EVENT;
  if (isDead(player)) return DENIED.DEAD;
  if (isRiding(player)) return DENIED.MOUNTED;
  if (player.stallSign) return DENIED.SHOP;
}

function refusalOf(leader: Player, party: Player[]): { reason: number; about?: Player } | undefined {
  const { zones } = leader;

  if (party[0] !== leader) return { reason: DENIED.NOT_LEADER };
  if (party.length > TERMS.maxPlayers) return { reason: DENIED.TOO_MANY };
  for (const about of party) {
    // A cooldown of 0 leaves `reason` falsy and the member passes. The loop stops at the first
    // member who is hindered, whom the denial then names.
    const reason = hindranceOf(about) ?? (cooldownOf(about) && DENIED.COOLDOWN);
    if (reason) return { reason, about };
  }
  if (!standsWith(leader, DRAGON_EGG_MASTER_NPC)) return { reason: DENIED.FAR_FROM_MASTER };
  if (runsIn(zones).length >= TERMS.runsMax) return { reason: DENIED.NO_ARENA };
}

function tell(player: Player): void {
  const run = escortOf(player);
  if (run) run.tell(player);
  else player.push(packets.eggState, { ...termsFor(player), serverNow: unixTime() });
}

function answer(player: Player, request: number, deed: (run: EscortRun) => number | undefined): void {
  const run = escortOf(player);
  const reason = run ? deed(run) : REFUSED.NOT_UNDER_WAY;
  if (reason) player.push(packets.eggRefused, { request, reason });
}

/**
 * Adds the run's own checks and bonus credit around the deed. Putting the egg down uses `answer`
 * directly, because `run.act` refuses whoever carries it.
 */
const act: typeof answer = (player, request, deed) =>
  answer(player, request, (run) => run.act(player, request, () => deed(run)));

/** The Dragon Egg Escort, which a party's leader starts at the egg master. */
export const dragonEgg: ZoneFamily = {
  join(player) {
    const run = escortOf(player);
    run?.arrive(player);
    // `arrive` strikes a member who turned up outside the arena, and the run's own push no longer
    // reaches them. This one replaces the run on their screen with the plain terms.
    if (run && !run.memberOf(player)) tell(player);
  },
  leave: (player) => escortOf(player)?.leave(player),
  quit: (player) => escortOf(player)?.tellAll(),
  tick(zones) {
    for (const run of runsIn(zones)) run.tick();
  },

  answers: [
    serve(packets.eggRequestState, tell),

    serve(packets.eggRequestLayout, (player) => {
      const run = escortOf(player);
      if (run) player.push(packets.eggLayout, { ...LAYOUT, eventId: run.eventId });
    }),

    serve(packets.eggJoin, (player) => {
      // Somebody without a party is judged as a party of one, and is its leader.
      const party = partyOf(player)?.members ?? [player];
      const { reason, about } = refusalOf(player, party) ?? {};
      const bounds = { secondsLeft: about && cooldownOf(about), teamMin: TERMS.minPlayers, teamMax: TERMS.maxPlayers };
      if (reason) player.push(packets.eggDenied, { reason, who: about?.character.name, ...bounds });
      else startEscort(player.zones, party);
    }),

    serve(packets.eggPickup, (player, { action }) => act(player, action, ({ egg }) => egg.liftBy(player))),
    serve(packets.eggSwitch, (player, { action, index }) =>
      act(player, action, ({ gates }) => gates.holdSwitch(player, index)),
    ),
    serve(packets.eggLure, (player, { action, index }) =>
      act(player, action, ({ gates }) => gates.gatherLure(player, index)),
    ),
    serve(packets.eggPutDown, (player, { action }) => answer(player, action, (run) => run.putDown(player))),
  ],
};
