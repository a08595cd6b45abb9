/** The server's figures of health, which win over whatever the blows' numbers have added up to. */
import type { ReportedFigures } from '#src/gamedata/character/types';
import { CharObject } from '#src/objects/CharObject';
import { actorAt } from '../actors';
import type { Session } from '../Session';
import type { ZoneEvents } from '../types';
import { doom, isDoomed, resurrect, spare } from './death';

type Refresh = ZoneEvents['char_hpmp_info'];

/** Where the player keeps each figure of a refresh. A short one lacks the later ones. */
const FIGURES = [
  ['curMp', 'mp'],
  ['maxHp', 'maxHp'],
  ['maxMp', 'maxMp'],
  ['atk', 'svAttack'],
  ['def', 'svDefense'],
  ['mdef', 'svMagicDefense'],
  ['acc', 'svAccuracy'],
  ['dodge', 'svDodge'],
  ['crit', 'svCritical'],
  ['aspd', 'svAttackSpeed'],
  ['summonGauge', 'svSummonGauge'],
  ['summonGaugeMax', 'svSummonGaugeMax'],
  ['magicAtk', 'svMagicAttack'],
  ['critDef', 'svCriticalDefense'],
  ['healPower', 'svHealPower'],
  ['buffPower', 'svBuffPower'],
  ['craftQuality', 'svCraftQuality'],
  ['hpRecovery', 'svHpRecovery'],
  ['mpRecovery', 'svMpRecovery'],
  ['blockRate', 'svBlockRate'],
] as const satisfies readonly [keyof Refresh, keyof ReportedFigures | 'mp' | `svSummonGauge${'' | 'Max'}`][];

/** A corpse's health is below zero. This is also the only word of a resurrection. */
export function onHealth({ objectIdx, hp, mp, maxMp }: ZoneEvents['set_hp'], { player }: Session): void {
  const actor = actorAt(objectIdx);
  if (!actor) return;
  actor.setServerHp(Math.max(hp, 0));
  if (actor instanceof CharObject) {
    if (actor !== player && mp !== undefined) Object.assign(actor, { mp, maxMp });
    const isBelievable = !actor.maxHp || hp <= actor.maxHp;
    if (hp <= 0) doom(actor);
    else if (isBelievable && actor.isDead) resurrect(actor);
    else if (isBelievable) spare(actor);
  }
  if (actor === player) player.changed();
  else actor.emit('hp_changed');
}

export function onRefresh(refresh: Refresh, { player }: Session): void {
  for (const [told, kept] of FIGURES) {
    const figure = refresh[told];
    if (figure !== undefined) player[kept] = figure;
  }
  // It travels without a sign, so a corpse's reads as some 65,000.
  const isDown = player.isDead || isDoomed(player);
  player.setServerHp(isDown ? 0 : Math.min(refresh.curHp, player.maxHp || Infinity));
  player.changed();
}
