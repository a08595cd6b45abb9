import { INVEQUIPIDX, ITEMTYPE, ITMPARTTOTYPE } from '#src/constants/items';
import { REFINE_PER_GRADE } from '#src/gamedata/craft/pieceFigures';
import { MOUNTS } from '#src/gamedata/pets/MOUNTS';
import { HOT_ICON_TYPE } from '#src/gamedata/skills/shortcuts/HOT_ICON_TYPE';
import { ARC } from '#src/gamedata/skills/shortcuts/shortcuts';
import type { Item } from '#src/net/packets/values/packedItem';
import type { Character } from './Character';
import { dress } from './dress';
import { makeItem } from './itemRows';
import { restore } from './makeCharacter';

/** The skills by their slots, two crafts among them, and those on the combat cluster's arc: a bolt, a healing and a blessing. */
const SKILLS = [501, 921, 401, 986, 702, 721];
const ON_THE_ARC = [501, 921, 986];

/** Half of what twenty levels give is spent; the other half is there to try the character sheet with. */
const STATS = { int: 35, con: 25 } as const;

const CLEAR_SAPPHIRE = 322;

/** What is worn, as slot, number, and what sets the piece apart. */
const GEAR: readonly (readonly [slot: number, itemNo: number, particulars?: Partial<Item>])[] = [
  [INVEQUIPIDX.HELMET, 4],
  [INVEQUIPIDX.ARMOR, 2],
  [INVEQUIPIDX.ARMS, 2],
  [INVEQUIPIDX.BOOTS, 2],
  [INVEQUIPIDX.BACK, 3],
  [INVEQUIPIDX.NECKLACE, 2],
  [
    INVEQUIPIDX.WEAPON,
    8,
    { refine: 5 * REFINE_PER_GRADE, socketed: true, gem: CLEAR_SAPPHIRE, gemOpt: CLEAR_SAPPHIRE },
  ],
];

/** Besides a newcomer's belongings: a bow for the arrows, tea for the spells, and enough to try the workbench. */
const SPARES = [
  [ITEMTYPE.WEAPON, 6],
  [ITEMTYPE.USE, 2, 20],
  [ITEMTYPE.GEM, 321, 6],
  [ITEMTYPE.NATURAL, 2, 20],
  [ITEMTYPE.NATURAL, 5, 12],
  [ITEMTYPE.NATURAL, 21, 10],
  [ITEMTYPE.NATURAL, 23, 60],
  [ITEMTYPE.NATURAL, 26, 4],
  [ITEMTYPE.NATURAL, 27, 2],
  [ITEMTYPE.NATURAL, 62, 4],
  [ITEMTYPE.NATURAL, 393, 2],
] as const;

/** Someone who has seen a lot, learned a little healing, and is dressed for it. */
export function makeVeteran(character: Character): Character {
  const { skills, hotIcons, bag } = character;
  Object.assign(character, { level: 20, job: 211, statPoints: 100, skillPoints: 10 });
  character.mounts = 2 ** MOUNTS.length - 1;
  Object.assign(character.stats, STATS);
  for (const [slot, skillIdx] of SKILLS.entries()) skills.updateSkill(slot, skillIdx);
  for (const [position, skillIdx] of ON_THE_ARC.entries()) {
    hotIcons[ARC.START_INDEX + position] = { type: HOT_ICON_TYPE.SKILL, slot: SKILLS.indexOf(skillIdx) };
  }
  for (const [slot, itemNo, particulars] of GEAR) {
    const item = makeItem(ITMPARTTOTYPE[slot], itemNo);
    bag.slots[slot] = item && { ...item, ...particulars };
    dress(character, slot);
  }
  bag.fill(SPARES);
  return restore(character);
}
