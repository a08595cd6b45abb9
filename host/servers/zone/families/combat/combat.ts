/*
 * Hands attacks and casts to the combat rules, and ties a player's flames to the stay in a zone:
 * shown on joining, tended each tick, put out on leaving.
 */
import { serve } from '#host/servers/PacketServer';
import * as packets from '#src/net/packets/game/combat/combat';
import { startFight } from '../../rules/combat/fighting';
import { putOutFlames, showFlames, tendFlames } from '../../rules/combat/flames';
import { cast } from '../../rules/combat/skills';
import { isStunned } from '../../rules/combat/statuses';
import { mayHarm } from '../../rules/events/eventRules';
import { isDead } from '../../rules/presence';
import { isCarried } from '../../rules/riding';
import type { ZoneFamily } from '../../types';

/** Blows, skills, and what is summoned. */
export const combat: ZoneFamily = {
  join: showFlames,
  leave: putOutFlames,
  tick: ({ players }) => players.forEach(tendFlames),

  answers: [
    serve(packets.attack, (player, { objectIdx }) => {
      if (isCarried(player) || player.stallSign) return;
      const foe = player.zones.find(player.zoneNo, objectIdx);
      // Both sides must be alive, the attacker not stunned, and the event rules must allow the
      // harm.
      if (foe && mayHarm(player, foe) && !isDead(foe) && !isDead(player) && !isStunned(player)) {
        startFight(player.zones, player, foe);
      }
    }),
    serve(packets.castOnSelf, (player, { slot }) => cast(player, slot)),
    serve(packets.castOnTarget, (player, { slot, objectIdx }) => {
      const target = player.zones.find(player.zoneNo, objectIdx);
      // A missing target ends the request; passed on, it would become a cast without a target,
      // like castOnSelf.
      if (target) cast(player, slot, target);
    }),
  ],
};
