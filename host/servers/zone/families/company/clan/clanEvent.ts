/*
 * Starts, stops and reports the wave runs in clan houses, at most one current run for each clan.
 * Orders pass through control, which demands presence in the own house and an officer's rank
 * before it acts. Runs are kept by clan and looked up through runOf, which treats a finished run
 * as none. The war in clanWar.ts uses the same lookup to end runs.
 */
import type { Clan } from '#host/servers/Clans';
import { serve } from '#host/servers/PacketServer';
import type { Player, ZoneFamily } from '#host/servers/zone/types';
import { currentWave } from '#src/gamedata/company/clan/clanRules';
import * as packets from '#src/net/packets/game/company/clanHouse';
import { atHome, isOfficer } from './houses';
import { ENDED, tellRun, WaveRun } from './WaveRun';

/**
 * The reasons start at 1 because control takes any falsy answer for success.
 */
const REFUSED = { NOT_HERE: 1, NO_RIGHT: 2, GOING: 3, WAR: 4, TOO_FAR: 5, NONE_GOING: 6 } as const;

const runs = new WeakMap<Clan, WaveRun>();

/**
 * A finished run may still lie in the map, so ask here and not the map whether one is going.
 */
export function runOf(clan: Clan): WaveRun | undefined {
  const run = runs.get(clan);
  return run?.isOver ? undefined : run;
}

/**
 * Replaces whatever run the clan had without ending it, so the caller has to make sure first that
 * runOf finds none.
 */
export function startRun({ zones }: Player, clan: Clan, wave: number): void {
  runs.set(clan, new WaveRun(zones, clan, wave));
}

function tellStatus(player: Player): void {
  const clan = atHome(player);
  if (clan) tellRun(player, clan, runOf(clan));
  else player.push(packets.clanEventState, { clanBest: 0 });
}

/** An officer's order in the own house, which answers a refusal's reason or nothing. */
function control(player: Player, act: (clan: Clan) => number | undefined) {
  const clan = atHome(player);
  const refuse = (reason: number) => player.push(packets.clanEventDenied, { reason });
  if (!clan?.ownsHouse) return refuse(REFUSED.NOT_HERE);
  const reason = isOfficer(player) ? act(clan) : REFUSED.NO_RIGHT;
  if (reason) refuse(reason);
}

/** The waves in the Event Hall of each clan's house. */
export const clanEvent: ZoneFamily = {
  /** The client still holds what it last heard, perhaps of a run that has ended since. */
  join(player) {
    // The copy's number is set by the join in clanHouse.ts of this folder, so this relies on that
    // one having run.
    if (player.copyNo) tellStatus(player);
  },

  answers: [
    serve(packets.clanEventStatus, tellStatus),
    serve(packets.clanEventStart, (player, { startWave }) =>
      control(player, (clan) => {
        if (runOf(clan)) return REFUSED.GOING;
        if (clan.isAtWar) return REFUSED.WAR;
        // Both ends are allowed: if currentWave gives 6, then 1 to 6 may be chosen, while 0 and 7
        // are refused.
        if (startWave < 1 || startWave > currentWave(clan.eventRecord)) return REFUSED.TOO_FAR;
        startRun(player, clan, startWave);
      }),
    ),
    serve(packets.clanEventStop, (player) =>
      control(player, (clan) => {
        const run = runOf(clan);
        if (!run) return REFUSED.NONE_GOING;
        run.end(ENDED.STOPPED);
      }),
    ),
  ],
};
