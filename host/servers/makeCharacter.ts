/*
 * Builds the record of a new character and brings it into a playable state. makeCharacter
 * assembles it from the constants here and hands it to restore, which works out hp and mp from the
 * finished record. makeReady is a separate step that moves gear from the bag to the worn slots.
 * Both makeReady and restore change the character they are given and return that same object, so
 * calls can be nested. The id counter is the only state kept between calls.
 */
import * as THREE from 'three';
import { PLACES } from '#sampleworld/tables/zones/places';
import { ITEMTYPE, ITMTYPETOPART } from '#src/constants/items';
import { QuestData } from '#src/gamedata/quests/QuestData';
import { SkillList } from '#src/gamedata/skills/SkillList';
import { HOT_ICON_TYPE } from '#src/gamedata/skills/shortcuts/HOT_ICON_TYPE';
import { QUICK_BAR_SLOTS } from '#src/net/packets/game/character/character';
import { type QuestState, WISH_SLOTS } from '#src/net/packets/game/quests';
import { Bag } from './Bag';
import type { Character } from './Character';
import { dress } from './dress';
import { CharacterFigures } from './zone/rules/combat/figures';

/** Where new characters arrive. */
const FIRST_ZONE = 1;

/** What new characters carry, as kind, number and quantity. */
const BELONGINGS = [
  [ITEMTYPE.HELMET, 1],
  [ITEMTYPE.WEAPON, 1],
  [ITEMTYPE.ARMOR, 1],
  [ITEMTYPE.USE, 1, 10],
  [ITEMTYPE.USE, 4, 2],
  [ITEMTYPE.USE, 6, 5],
  [ITEMTYPE.USE, 8, 3],
  [ITEMTYPE.GEM, 301, 4],
  [ITEMTYPE.NATURAL, 1, 30],
  [ITEMTYPE.NATURAL, 2, 30],
  [ITEMTYPE.NATURAL, 11, 200],
] as const;

/** The points of a beginner. */
export const FIRST_STATS = { str: 15, dex: 15, int: 15, con: 15, cha: 10, sen: 10 } as const;

/** What everybody can do, as skill slot and row: sitting, picking up, trading and the like. */
const BASIC_SKILLS = Array.from({ length: 11 }, (_, i) => ({ slot: 340 + i, skillIdx: 11 + i, expireSec: 0 }));

const zeros = (length: number): number[] => new Array(length).fill(0);

const newQuests = (): QuestState => ({
  vars: { episode: zeros(5), job: zeros(3), planet: zeros(7), union: zeros(10), switches: zeros(64) },
  quests: Array.from({ length: QuestData.QUEST.PLAYER_QUESTS }, () => new QuestData.Quest()),
  items: [],
});

/**
 * Raised before it is used, so the first character gets 1001. It lives in memory and starts over
 * with the process.
 */
let lastId = 1000;

export function makeCharacter(name: string, gender: number, face: number, hairStyle: number): Character {
  // Array.from makes a separate object for each part; fill would put one shared object in all ten
  // places, and the face would show up in each of them.
  const parts = Array.from({ length: 10 }, () => ({ itemNo: 0, refine: 0 }));
  parts[0].itemNo = face;
  parts[1].itemNo = hairStyle;
  const { x, y } = PLACES[FIRST_ZONE].start;
  const character: Character = {
    id: ++lastId,
    name,
    gender,
    parts,
    level: 1,
    job: 0,
    exp: 0,
    hp: 0,
    mp: 0,
    stamina: 5000,
    stats: { ...FIRST_STATS },
    statPoints: 0,
    skillPoints: 0,
    skills: new SkillList(),
    hotIcons: Array.from({ length: QUICK_BAR_SLOTS }, () => ({ type: 0, slot: 0 })),
    wishes: new Array(WISH_SLOTS).fill(null),
    quests: newQuests(),
    bag: new Bag().fill(BELONGINGS),
    zoneNo: FIRST_ZONE,
    homeZoneNo: FIRST_ZONE,
    position: new THREE.Vector2(x, y),
    deleteAt: 0,
  };
  // Each row is copied, so that no two characters share the objects of BASIC_SKILLS.
  character.skills.setSkills(BASIC_SKILLS.map((skill) => ({ ...skill })));
  return restore(character);
}

/** Ready for the first fight: armed, in shirt and boots, flasks on the first key. The hat is left to be tried on. */
export function makeReady(character: Character): Character {
  const { bag, hotIcons } = character;
  // Gives the first slot that holds this type, or -1 if there is none.
  const slotOf = (itemType: number) => bag.slots.findIndex((item) => item?.itemType === itemType);
  // The belongings hold no boots, so they must go into the bag before the loop looks for them.
  bag.fill([[ITEMTYPE.BOOTS, 1]]);
  for (const itemType of [ITEMTYPE.WEAPON, ITEMTYPE.ARMOR, ITEMTYPE.BOOTS]) {
    const worn = ITMTYPETOPART[itemType];
    if (bag.swap(slotOf(itemType), worn)) dress(character, worn);
  }
  // Looked up after the swaps, so the icon points to where the item lies in the end.
  hotIcons[0] = { type: HOT_ICON_TYPE.ITEM, slot: slotOf(ITEMTYPE.USE) };
  return character;
}

/** In full health. */
export function restore(character: Character): Character {
  // The figures are reckoned from the character as it is now, so call this after level, stats and
  // gear are set.
  const { maxHp, maxMp } = new CharacterFigures(character, []);
  return Object.assign(character, { hp: maxHp, mp: maxMp });
}
