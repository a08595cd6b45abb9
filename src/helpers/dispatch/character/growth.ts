/** Experience, levels, class and union, as the server has decided them. */
import { SND } from '#src/audio/SND';
import { ABILTYPE } from '#src/gamedata/character/ABILTYPE';
import type { CharObject } from '#src/objects/CharObject';
import type { MyCharacter } from '#src/objects/MyCharacter';
import type { ZoneObject } from '#src/objects/ZoneObject';
import { playerAt } from '../actors';
import type { Session } from '../Session';
import type { ZoneEvents } from '../types';

/** What a badge is sent for: 0 comes with a player's spawn. */
const BADGE_LEVEL_UP = 1;
/**
 * Multiplying by this, where a shift by 16 would do for small totals, keeps sums from 2^31 up
 * positive, since JavaScript shifts work on signed 32-bit numbers. A low half of 5 and a high half
 * of 1 make 65,541.
 */
const HIGH_WORD = 0x10000;

export function onExperience({ xp, stamina, fromObjectIdx }: ZoneEvents['set_xp'], { player }: Session): void {
  const defeated: ZoneObject | null | undefined = GZM.findByServerObjectIdx(fromObjectIdx);
  // The message carries the new total, so the gain has to be taken before `player.xp` is
  // overwritten. From 1,200 to 1,500 it is 300; a loss comes out negative and goes unannounced.
  const gain = xp - player.xp;
  player.xp = xp;
  player.stamina = stamina;
  player.changed();
  if (gain > 0) GCM.system(`You have earned ${gain} experience points.`);
  if (defeated && defeated.type !== 'proxy') GCM.system(`You have defeated ${defeated.name}.`);
}

export function onLevelUp(rise: ZoneEvents['level_up'], { wn, player }: Session): void {
  const { objectIdx, level, xp, statPoints, skillPoints } = rise;
  const char = playerAt(objectIdx);
  // Level 0 stops here for the player, before any effect. For somebody else it still celebrates,
  // and only leaves their level as it was.
  if (!char || (char === player && level === 0)) return;
  celebrate(char, player);
  if (char !== player) {
    // A party's cards show it.
    if (level > 0) char.level = level;
    return;
  }

  GCM.system(`You are now level ${level}!`);
  // Kept before the assignment below replaces it, because the tutorial needs both ends of the
  // rise.
  const oldLevel = player.level;
  Object.assign(player, { level, xp, statPoints, skillPoints });
  player.changed();
  if (player.clan.exists) wn.clanUpdateLevelJob(level, player.job);
  StateManager.get('game').gameUI?.showLevelTutorial(oldLevel, level);
}

/** The player's progress beyond the last ordinary level. The first of a session announces no gain. */
export function onLegend(
  { level, total, into, need, levelledUp }: ZoneEvents['legend_state'],
  { player }: Session,
): void {
  // With no earlier figures the total is compared with itself, which gives 0. Later, 500 followed
  // by 800 gives 300.
  const gain = total - (player.legend?.total ?? total);
  player.legend = { level, total, into, need };
  setLegendLevel(player, level);
  player.changed();
  if (gain > 0) GCM.system(`You have earned ${gain.toLocaleString()} Legend EXP.`);
  if (!levelledUp) return;
  GCM.system(`You have reached Legend Level ${level}!`);
  celebrate(player, player);
}

export function onLegendBadge({ action, objectIdx, level }: ZoneEvents['legend_badge'], { player }: Session): void {
  const char = playerAt(objectIdx);
  // The player's own level and celebration come through `onLegend`; handling them here as well
  // could play the effect twice.
  if (!char || char === player) return;
  setLegendLevel(char, level);
  if (action === BADGE_LEVEL_UP) celebrate(char, player);
}

/**
 * An offset that matches no branch returns before `changed()`, so listeners hear only of abilities
 * that were stored.
 */
export function onAbility({ offset, value, valueHigh }: ZoneEvents['ability_update'], { player }: Session): void {
  if (offset === ABILTYPE.UNION) player.union = value;
  else if (offset === ABILTYPE.CLASS) player.job = value;
  else if (offset === ABILTYPE.UNION_TOKENS) setUnionTokens(player, value + valueHigh * HIGH_WORD);
  // These five carry the balances with the union houses.
  else if (offset >= ABILTYPE.CURRENCY_HONOR && offset <= ABILTYPE.CURRENCY_PREMIUM_POINTS) {
    // The balances are indexed from honor as 0, which relies on the five offsets being
    // consecutive.
    player.unionPoints[offset - ABILTYPE.CURRENCY_HONOR] = value;
  } else return;
  player.changed();
}

function setUnionTokens(player: MyCharacter, tokens: number): void {
  // Going from 1,000 to 750 gives -250 and reads "Spent 250 Union Tokens (750 total)." An
  // unchanged total says nothing.
  const delta = tokens - player.unionTokens;
  player.unionTokens = tokens;
  if (delta === 0) return;
  const amount = Math.abs(delta).toLocaleString();
  GCM.system(`${delta > 0 ? 'Received' : 'Spent'} ${amount} Union Tokens (${tokens.toLocaleString()} total).`);
}

function setLegendLevel(char: CharObject, level: number): void {
  // Listeners of `legend_changed` are called only for a real change, so a repeated badge costs
  // nothing.
  if (char.legendLevel === level) return;
  char.legendLevel = level;
  char.emit('legend_changed');
}

/** Others are heard from where they stand. */
function celebrate(char: CharObject, player: MyCharacter): void {
  if (char === player) SoundEvents.ui(SND.LEVEL_UP);
  else SoundManager.play(SND.LEVEL_UP, { position: char.position });
  char.pawn?.playLevelUpEffect();
}
