/*
 * Describes the people, creatures and items of a scene as plain data. Small builders set the type
 * and the usual fields for each kind of role, and `CAST` lists the results in the order in which
 * they stand.
 */
import type { ZoneObject } from '#src/objects/ZoneObject';
import type { Role } from '../props/Actor';

/**
 * `more` is spread last and so wins over the defaults: the Reed Hopper has hp 62 instead of 60 but
 * keeps the maxHp of 100. A `stats` in `more` would replace the level as well.
 */
const creature = (look: number, height: number, level: number, name: string, more: Partial<ZoneObject> = {}): Role => {
  const stats = { getLevel: () => level };
  return { look, height, fields: { type: 'mob', name, hp: 60, maxHp: 100, stats, ...more } };
};
const player = (look: number, name: string, more: Partial<ZoneObject> = {}, says?: string): Role => {
  return { look, height: 2, says, fields: { type: 'char', name, ...more } };
};
const villager = (look: number, height: number, name: string): Role => {
  return { look, height, fields: { type: 'npc', name } };
};
const thing = (name: string, itemType: number): Role => {
  return { look: 0, height: 0.5, fields: { type: 'item', name, item: { itemType } } };
};

/** The player is level 8. */
const stats = { getMaxHp: () => 2360, getMaxMp: () => 980 };
/**
 * The same object is also the second entry of CAST, so the player can be found there by identity.
 */
export const YOU: Role = {
  look: 2,
  height: 2,
  fields: { type: 'local', name: 'Ilse', hp: 1840, mp: 412, clanName: 'Lakewardens', clanGrade: 3, stats },
};

/** Who stands around, row by row from the front. */
export const CAST: readonly Role[] = [
  creature(1, 0.7, 8, 'Reed Hopper', { selected: true, hp: 62 }),
  YOU,
  creature(5, 1.2, 15, '[Bog] Boar'),
  player(3, 'Maren', { clanName: 'Ferrymen', clanGrade: 4, legendLevel: 57 }, 'The ferry comes at dusk.\nWho is in?'),
  villager(1002, 1.7, '[Ferrywoman] Marin Toll'),

  creature(3, 1.9, 10, 'Marsh Heron', { hp: 100 }),
  { ...creature(6, 3.3, 12, 'Old Undertow', { isBoss: true, hp: 71 }), size: 1 },
  villager(1008, 1.86, 'Bram Harrow, Smith'),
  player(1, 'Old Tobb', { clanName: 'Eelers', clanGrade: 6, selected: true }, 'Aye.'),
  creature(2, 0.6, 2, 'Silt Crab', { hp: 12 }),

  thing('Golden Oar', 8),
  thing('340 Zivev', 31),
  thing('Reed (12)', 12),
];
