import { encodeDataTable } from '#sampleworld/formats/tables/encodeDataTable';
import { layOut, type Rows } from '#sampleworld/tables/table';
import { INVEQUIPIDX, ITEMLOC, ITEMTYPE, ITMPARTTOTYPE, WPNTYPE } from '#src/constants/items';
import { ItemDataManager } from '#src/datamanagers/ItemDataManager';
import '#src/gamedata/craft/GemData';
import { InventoryData } from '#src/gamedata/bag/InventoryData';
import { McStats } from '#src/gamedata/character/McStats';
import { GEM_DATA, WEAPON_DATA } from '#src/loaders/columns';
import { DataTable } from '#src/loaders/tables/DataTable';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import { BinaryReader } from '#src/util/BinaryReader';
import type { Comparison } from './measure';

const FIRST_GEM = 301;
const PASSIVES = 40;

/** The item tables, with a piece for every slot and a gem to go with it. */
function itemTables(): ItemDataManager {
  const gear: Rows = {};
  const gems: Rows = {};
  for (let slot = 1; slot < INVEQUIPIDX.MAX; slot++) {
    const own = { ADD1_TYPE: 10 + (slot % 6), ADD1_VALUE: slot, ADD2_TYPE: 18, ADD2_VALUE: 3 };
    gear[slot] = { TYPE: WPNTYPE.TWO_HAND_SWORD, ...own, DURABILITY: [29, 30, 31, 32, 33, 34, 35] };
    gems[FIRST_GEM + slot] = { STAT1_TYPE: 10 + ((slot * 5) % 6), STAT1_VALUE: slot, STAT1_PERCENT: 2 };
  }
  const table = (columns: Readonly<Record<string, number>>, rows: Rows) =>
    new DataTable(new BinaryReader(encodeDataTable(layOut(columns, rows)).buffer), 'BENCH.STB');
  const items = new ItemDataManager();
  for (const type of Object.values(ITMPARTTOTYPE)) items.data[type] = table(WEAPON_DATA, gear);
  items.data[ITEMTYPE.GEM] = table(GEM_DATA, gems);
  return items;
}

/** Someone who wears something with a gem in every slot, carries a full bag, and knows a lot of passive skills. */
function dressed() {
  const loaded = new Map([['item_data', itemTables()]]);
  globalThis.GDM = { getIfLoaded: (key: string) => loaded.get(key) ?? null } as unknown as typeof GDM;
  const piece = { quantity: 1, statsOpt: 0, durability: 30 };
  const bag = Array.from({ length: 120 }, (_, slotNo) => {
    return { ...piece, location: ITEMLOC.INVENTORY, slotNo, itemType: ITEMTYPE.BOOTS, itemNo: 1, gem: 0 };
  });
  const worn = Object.entries(ITMPARTTOTYPE).map(([slot, itemType]) => {
    const place = { location: ITEMLOC.EQUIPPED_EQUIP, slotNo: Number(slot) };
    return { ...piece, ...place, itemType, itemNo: Number(slot), gem: FIRST_GEM + Number(slot) };
  });
  const inventory = new InventoryData();
  inventory.setItems([...bag, ...worn] as PlacedItem[]);
  const effects = Array.from({ length: PASSIVES }, (_, at) => ({ passive: true, stat: at, value: 1, percent: 5 }));
  const stats = new McStats({ level: 120, job: 122, inventory, skills: { effects } });
  return Object.assign(stats, { str: 200, dex: 80, int: 20, con: 60, cha: 40, sen: 90 });
}

// biome-ignore format: names read best in rows
const FIGURES = [
  'getMaxHp', 'getMaxMp', 'getAttack', 'getMagicAttack', 'getCritical', 'getCriticalDefense', 'getHealPower',
  'getBuffPower', 'getCraftQuality', 'getAccuracy', 'getDodge', 'getDefense', 'getMagicDefense', 'getMoveSpeed',
  'getAttackSpeed', 'getHpRecovery', 'getMpRecovery', 'getBlockRate', 'getAttackDistance', 'getNeedRawExp',
] as const;

const [STR, DEX, INT, CON, CHA, SEN] = [10, 11, 12, 13, 14, 15];
// biome-ignore format: a line for each group of figures
const NEEDED = [
  // Maximum health and mana, attack, magic attack
  STR, 38, 16, INT, 39, 17, STR, DEX, CON, SEN, 18, INT, SEN,
  // Critical, its defence, healing, buffs, crafting
  SEN, 26, CHA, INT, CHA, CHA, SEN,
  // Accuracy, dodge, both defences with the armour's own, move and attack speed
  CON, 20, DEX, 22, 30, STR, 19, 31, INT, 21, 32, 23, DEX, 24,
  // Recovery of both, block rate, and the attributes themselves
  CON, 27, CON, 28, 66, STR, DEX, INT, CON, CHA, SEN,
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
