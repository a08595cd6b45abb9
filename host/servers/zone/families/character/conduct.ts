import { serve } from '#host/servers/PacketServer';
import { loadPercent, OVERWEIGHT_PCT } from '#src/gamedata/bag/weight';
import { CartData } from '#src/gamedata/pets/CartData';
import * as packets from '#src/net/packets/game/character/conduct';
import { stopFight } from '../../rules/combat/fighting';
import { bless } from '../../rules/combat/skills';
import { isKeptOnFoot, rulesOf } from '../../rules/events/eventRules';
import { notice } from '../../rules/notices';
import { isDead } from '../../rules/presence';
import { cartOf, isCarried, isRiding } from '../../rules/riding';
import type { Player, ZoneFamily } from '../../types';

/** What is left of one's health after standing up again. */
const REVIVED_PART = 0.1;
/** The skill that the fairy casts on everybody who asks. */
const FAIRY_BUFF = 301;

/** By the server's own reckoning: a client's report only says that it is time to look. */
function isOverloaded({ character: { bag }, reckoned }: Player): boolean {
  return (loadPercent([...bag.slots, ...bag.costumes], reckoned.stats) ?? 0) > OVERWEIGHT_PCT;
}

/** Anybody may drive, whatever the load. */
const mustWalk = (player: Player): boolean => !player.isDriving && isOverloaded(player);

/** The run speed is the player's own; others see the pace. */
export function tellStance(player: Player): void {
  const { objectIdx, isSitting: sitting, isWalking: walking, isDriving: driving } = player;
  const stance = { objectIdx, sitting, walking, driving };
  player.push(packets.stance, { ...stance, moveSpeed: player.moveSpeed });
  player.tellOthers(packets.stance, { ...stance, moveSpeed: player.pace });
}

/** A client that walks off from where it sat asks for nothing but the walk. */
export function getUp(player: Player): void {
  if (!player.isSitting) return;
  player.isSitting = false;
  tellStance(player);
}

/** Null if the player may get into the cart. */
function cartRefusalOf(player: Player): string | null {
  if (isCarried(player)) return 'Dismount first.';
  if (isKeptOnFoot(player) || player.stallSign) return 'You cannot drive right now.';
  return CartData.incompleteReason(cartOf(player));
}

export function buff(player: Player): void {
  if (isDead(player)) return;
  if (rulesOf(player)?.refusesHelp) notice(player, 'The fairy takes no sides.');
  else bless(player, player, FAIRY_BUFF);
}

/** How players sit, walk and drive, stand up again after death, and arrange their quick bar. */
export const conduct: ZoneFamily = {
  /** Everybody arrives standing. */
  leave(player) {
    player.isSitting = false;
  },

  answers: [
    serve(packets.toggleStance, (player, { stance }) => {
      if (isDead(player)) return;
      if (stance === packets.STANCE.SIT) {
        player.isSitting = !player.isSitting && !isRiding(player) && !isKeptOnFoot(player);
        stopFight(player);
        player.goal = null;
      } else if (stance === packets.STANCE.RUN) {
        // Whoever is too heavy to run gets no answer
        if (player.isWalking && mustWalk(player)) return;
        if (!player.isDriving) player.isWalking = !player.isWalking;
      } else if (stance === packets.STANCE.DRIVE) {
        const refusal = player.isDriving ? null : cartRefusalOf(player);
        if (refusal) notice(player, refusal);
        player.isDriving = !player.isDriving && !refusal;
        player.isSitting &&= !player.isDriving;
        player.isWalking = mustWalk(player) || (player.isWalking && !player.isDriving);
      }
      tellStance(player);
    }),

    serve(packets.weightReport, (player) => {
      // A lighter load changes nothing by itself: whoever wants to run again asks for it
      if (!mustWalk(player)) return;
      player.isWalking = true;
      tellStance(player);
    }),

    serve(packets.respawn, (player, { respawnType }) => {
      const { character, zones, reckoned } = player;
      if (!isDead(player)) return;
      character.hp = Math.ceil(reckoned.maxHp * REVIVED_PART);
      const zoneNo = respawnType === packets.RESPAWN.SAVE_TOWN ? character.homeZoneNo : character.zoneNo;
      zones.send(player, zoneNo);
    }),

    serve(packets.setRevivePosition, ({ character }) => {
      character.homeZoneNo = character.zoneNo;
    }),

    serve(packets.setHotIcon, (player, icon) => {
      const { hotIcons } = player.character;
      if (icon.quickbarSlot >= hotIcons.length) return;
      hotIcons[icon.quickbarSlot] = { type: icon.type, slot: icon.slot };
      player.push(packets.hotIconEcho, icon);
    }),

    serve(packets.playMotion, (player, { motion }) => {
      if (!isDead(player)) player.tellAll(packets.motionPlayed, { objectIdx: player.objectIdx, motion });
    }),

    serve(packets.buffMe, buff),
  ],
};
