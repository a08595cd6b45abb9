import { INVEQUIPIDX, ITMPARTTOTYPE, WPNTYPE } from '../src/constants/items';
import { McStats } from '../src/gamedata/stats/McStats';
import { WEAPON_DATA } from '../src/loaders/columns';
import type { Comparison } from './measure';

const PASSIVES = 40;

/** A row of equipment, with two bonuses of its own. */
function rowOf(slot: number): string[] {
  const row: string[] = new Array(48).fill('');
  const cells = {
    TYPE: WPNTYPE.TWO_HAND_SWORD,
    ADD1_TYPE: 10 + (slot % 6),
    ADD1_VALUE: slot,
    ADD2_TYPE: 18,
    ADD2_VALUE: 3,
  };
  for (const [name, value] of Object.entries(cells)) row[WEAPON_DATA[name as keyof typeof cells]] = String(value);
  for (let column = WEAPON_DATA.DURABILITY; column <= WEAPON_DATA.WEAPON_ATK; column++) row[column] = String(column);
  return row;
}

/** Someone who wears something with a gem in every slot, and knows a lot of passive skills. */
function dressed() {
  const rows = Array.from({ length: INVEQUIPIDX.MAX }, (_, slot) => rowOf(slot));
  const worn = rows.map((_, slot) => {
    return slot ? { itemType: ITMPARTTOTYPE[slot], itemNo: slot, gem: 300 + slot, statsOpt: 0, durability: 30 } : null;
  });
  const bonuses = rows.map((_, slot) => ({ code: 10 + ((slot * 5) % 6), bonus: { value: slot, percent: 2 } }));
  globalThis.GemData = {
    getBonus: (gem, code) => (bonuses[gem - 300].code === code ? bonuses[gem - 300].bonus : null),
    getStatOptionFlatBonus: () => 0,
    getStatOptionRawBonus: () => 0,
  };
  const items = { getData: (_type: number, itemNo: number) => rows[itemNo] };
  globalThis.GDM = { getIfLoaded: () => items } as unknown as typeof GDM;
  const effects = Array.from({ length: PASSIVES }, (_, at) => ({ passive: true, stat: at, value: 1, percent: 5 }));
  const inventory = { findByLocSlot: (_location: number, slot: number) => worn[slot] };
  const stats = new McStats({ level: 120, job: 122, inventory, skills: { effects } });
  return Object.assign(stats, { str: 200, dex: 80, int: 20, con: 60, cha: 40, sen: 90 });
}

const FIGURES = [
  ...['getMaxHp', 'getMaxMp', 'getAttack', 'getMagicAttack', 'getCritical', 'getCriticalDefense', 'getHealPower'],
  ...['getBuffPower', 'getCraftQuality', 'getAccuracy', 'getDodge', 'getDefense', 'getMagicDefense', 'getMoveSpeed'],
  ...['getAttackSpeed', 'getHpRecovery', 'getMpRecovery', 'getBlockRate', 'getAttackDistance', 'getNeedRawExp'],
] as const;

const [STR, DEX, INT, CON, CHA, SEN] = [10, 11, 12, 13, 14, 15];
const NEEDED = [
  // Maximum health and mana, attack, magic attack
  ...[STR, 38, 16, INT, 39, 17, STR, DEX, CON, SEN, 18, INT, SEN],
  // Critical, its defence, healing, buffs, crafting
  ...[SEN, 26, CHA, INT, CHA, CHA, SEN],
  // Accuracy, dodge, both defences with the armour's own, move and attack speed
  ...[CON, 20, DEX, 22, 30, STR, 19, 31, INT, 21, 32, 23, DEX, 24],
  // Recovery of both, block rate, and the attributes themselves
  ...[CON, 27, CON, 28, 66, STR, DEX, INT, CON, CHA, SEN],
];

function allFigures(stats: McStats): number {
  let sum = 0;
  for (const name of FIGURES) sum += stats[name as 'getAttack']();
  for (const code of [STR, DEX, INT, CON, CHA, SEN]) sum += stats.getPassiveBonus(code, stats.getEquipBonus(code, 50));
  return sum;
}

export default [
  {
    name: 'all figures of a dressed character / the same sums over flat arrays',
    limit: 10,
    prepare() {
      // The sums over the gear that the figures need, each once a figure; two bonuses and two of a gem on each piece.
      const codes = new Int32Array(4 * (INVEQUIPIDX.MAX - 1)).map((_, at) => (at % 4 === 1 ? 18 : 10 + (at % 6)));
      const values = codes.map((_, at) => at);
      const stats = dressed();
      return {
        ours: () => allFigures(stats),
        other() {
          let sum = 0;
          for (const code of NEEDED) {
            for (let at = 0; at < codes.length; at++) if (codes[at] === code) sum += values[at];
          }
          return sum;
        },
      };
    },
  },
] satisfies Comparison[];
