/** When the player may fight, and whom. */
import { ZONE_TABLE } from '../../loaders/columns';
import type { ZoneObject } from '../../objects/ZoneObject';
import { isAlliedSummon, isClanMember, isOwnClan, isPartyMember, isStealthHidden } from './allies';
import { isKeepingStall, isStunned } from './moveRules';
import { refuse } from './refusals';

/** The values of the zone table that let players fight each other. */
const PVP_STATES = [1, 2];

/** Whether the player is in a state to swing at a legal target; says why not. */
export function canStartAttack(target: ZoneObject): boolean {
  // The checks stop at the first that fails, so the player reads one reason at most; death gives
  // none.
  if (MC?.isDead) return false;
  if (MC?.mountNpcId) return refuse(true, 'Dismount from your creature before attacking.');
  if (isStunned(true) || isKeepingStall(true)) return false;
  if (MC?.backSeatOf) return refuse(true, 'Get off the cart before attacking.');
  return canUseEventCombat(true) && canAttackBossLevel(target, true);
}

/**
 * With `notify` false this is a silent question, as `canAttackObj` asks it of any target; with
 * true it answers an order.
 */
export function canUseEventCombat(notify: boolean): boolean {
  if (LastManStanding.blocksLocalCombat()) return refuse(notify, '[Last Man Standing] Wait for GO before attacking.');
  if (ClanWar.blocksLocalCombat()) return refuse(notify, '[Clan War] Combat is not active.');
  if (DragonEgg.isCarrier()) {
    return refuse(notify, '[Dragon Egg] Your hands are full -- your escorts must fight for you.');
  }
  if (KingOfTheDragon.blocksLocalCombat()) return refuse(notify, `[Vado za rad Izudur] ${whyArenaRests()}`);
  return true;
}

/**
 * `canAttackObj` doesn't ask this, so a legal target can still be refused here when the attack is
 * ordered.
 */
export function canAttackBossLevel(target: ZoneObject, notify: boolean): boolean {
  if (SeasonEvent.isHalloweenZombie(target) && !SeasonEvent.mayFightZombies()) {
    if (notify) SeasonEvent.tellNeedQuest();
    return false;
  }
  // The objective looks like a hunted boss, but the event has its own roster.
  if (target.type === 'mob' && isOnTugOfWarArena()) return TugOfWar.canAttackObjective(target, notify);
  const level = MC?.level ?? 0;
  if (BossHunt.canAttackAtLevel(target, level)) return true;
  // A silent question skips the lookup. Where no bracket is known, the refusal stays without a
  // message.
  const bracket = notify && BossHunt.levelBracketFor(target);
  if (bracket) {
    GCM.system(`This Boss Hunt monster is for player levels ${bracket.min}–${bracket.max}. Your level is ${level}.`);
  }
  return false;
}

/** Whether players may fight each other on this map. */
export function isPvpZone(): boolean {
  const zoneNo = GZM.map?.mapIdx ?? -1;
  if (zoneNo < 0 || isOnTugOfWarArena() || (RedLight.isActive() && RedLight.onArena())) return false;
  const zones = GDM.getIfLoaded('list_zone');
  // Until the table is loaded no map counts as one for fighting. A cell that is no number parses
  // to `NaN`, which matches neither state.
  return zones !== null && PVP_STATES.includes(Number.parseInt(zones.row(zoneNo)[ZONE_TABLE.PVP_STATE], 10));
}

/**
 * Judges the target and the events, not whether the player is dead, mounted or stunned;
 * `canStartAttack` sees to that.
 */
export function canAttackObj(target: ZoneObject): boolean {
  if (!canUseEventCombat(false)) return false;
  if (target.type === 'char') return canAttackPlayer(target);
  return target.type === 'mob' && !KingOfTheDragon.rulesApply() && canAttackMonster(target);
}

/**
 * The order decides. Stealth comes first and so holds in every mode; then the first event that
 * applies replaces the rules below it. A free-for-all drops the protection of party and clan but
 * still needs a map for fighting.
 */
function canAttackPlayer(other: ZoneObject): boolean {
  if (isStealthHidden(other)) return false;
  if (KingOfTheDragon.rulesApply()) return KingOfTheDragon.canAttackParticipant(other);
  if (Duel.isFighting()) return Duel.isOpponent(other);
  if (LastManStanding.isFreeForAll()) return isPvpZone();
  return isPvpZone() && !isPartyMember(other) && !isClanMember(other);
}

/**
 * A summon is judged by its owner, as a player would be. Any other monster may be attacked in
 * peace too, and one without a `clanWarOwner` belongs to no clan.
 */
function canAttackMonster(monster: ZoneObject): boolean {
  if (Pet.isPetNpc(monster.charIdx ?? 0)) return false;
  if (monster.isSummon) return isPvpZone() && !isAlliedSummon(monster.summonOwnerIdx);
  return !isOwnClan(monster.clanWarOwner);
}

/**
 * Both must hold, so players on other maps keep the ordinary rules while the event runs.
 */
function isOnTugOfWarArena(): boolean {
  return TugOfWar.active && GZM.map?.mapIdx === TugOfWar.ARENA_MAP;
}

/**
 * Watching is asked first, so a spectator gets that answer whatever the state of the match.
 */
function whyArenaRests(): string {
  if (KingOfTheDragon.isWatching()) return 'You are watching -- spectators cannot fight.';
  return KingOfTheDragon.isLive() ? 'Wait for the battle to start.' : 'The match is over.';
}
