/*
 * Answers a profile request with one packet put together from the fixed settings, the player's
 * fighting figures and the reckoned values. It only reads the player and changes nothing.
 */
import { serve } from '#host/servers/PacketServer';
import * as packets from '#src/net/packets/game/combat/profile';
import { CRITICAL_SIDES } from '../../rules/combat/fighting';
import type { ZoneFamily } from '../../types';

/** The rules between players, as they would count if players fought here. */
// biome-ignore format: each kind has a line of its own
const SETTINGS = {
  enabled: true, autoDefK: 200,
  classDealtPct: 100, classTakenPct: 100, dmgPct: 100, skillDmgPct: 100, skillDefPct: 100,
  defMaxReducePct: 80, mdefMaxReducePct: 80, skillAtkContribPct: 10, critMultPct: 150, healPct: 100,
  hitBasePct: 85, hitAdvPct: 30, hitMinPct: 20, hitMaxPct: 100, buffDodgePct: 100, buffCritPct: 100,
  critSoft1Pct: 40, critSoft1EffPct: 50, critSoft2Pct: 60, critSoft2EffPct: 25,
  burstThresholdPct: 50, burstExcessPct: 50, hasteSoftPct: 150, hasteExcessPct: 50,
  autoHasteSoftPct: 150, autoHasteExcessPct: 50, pacePct: 100,
};

/** How the battle rules see a character. */
export const profile: ZoneFamily = {
  answers: [
    serve(packets.pvpProfileRequest, (player) => {
      // Attack speed is taken out because it travels under another name, and critical because the
      // chance below is worked out from it.
      const { critical, attackSpeed: attackSpeedPct, ...figures } = player.figures;
      const { maxMp, magicAtk, mdef, critDef, healPower, buffPower, blockRate } = player.reckoned.told;
      // Later fields win over earlier ones of the same name, so the figures may override the
      // settings. The critical chance is a share of CRITICAL_SIDES: were there 200 sides, a
      // critical of 50 would give 25 percent. The multiplier turns 150 percent into 1.5.
      player.push(packets.pvpProfile, {
        version: packets.PVP_PROFILE_VERSION,
        action: packets.PVP_PROFILE,
        ...SETTINGS,
        ...figures,
        critical,
        attackSpeedPct,
        maxMp,
        healPower,
        buffPower,
        blockRate,
        moveSpeed: player.moveSpeed,
        magicAttack: magicAtk,
        magicDefense: mdef,
        criticalDefense: critDef,
        autoHasteScale: 1,
        skillHasteScale: 1,
        skillHasteRate: 1,
        critChancePct: (100 * critical) / CRITICAL_SIDES,
        critMultSelf: SETTINGS.critMultPct / 100,
        hitChanceSelf: SETTINGS.hitBasePct,
      });
    }),
  ],
};
