import { DRAGON_EGG_MASTER_NPC } from '#src/constants/npcTypes';
import { NPC_DATA } from '#src/loaders/columns';
import type { Character } from '#src/loaders/models/CharacterList';
import { layOut, rows } from '../table';
import { MAYOR } from '../zones/fairground';
import { FIRST_PET_MODEL, PET_FOLDER, PET_NPCS, PET_SKELETON } from './pets';
import { MOUNT_FOLDERS, MOUNT_NPCS } from './riding';

/** What lives around Willowmere. */
const CREATURES = `
  no  NAME          LEVEL  HP   ATTACK  ACCURACY  DEFENSE  MAGIC_DEFENSE  DODGE  ATK_SPEED  ATK_DISTANCE  REWARD_XP
  1   Reed Hopper   1      40   6       10        4        3              6      90         120           12
  2   Silt Crab     2      48   9       11        9        4              4      80         130           18
  3   Marsh Heron   4      52   13      15        8        8              12     100        180           32
  4   Lantern Moth  5      44   15      14        6        14             15     110        160           38
  5   Bog Boar      7      66   21      16        16       8              8      85         170           55
  6   Old Undertow  12     260  44      24        30       26             12     75         320           900
`;

/** They rise while Halloween lasts. */
const ZOMBIES = `
  no    NAME    LEVEL  HP  ATTACK  ACCURACY  DEFENSE  MAGIC_DEFENSE  DODGE  ATK_SPEED  ATK_DISTANCE  REWARD_XP
  4001  Zombie  2      36  7       10        3        3              2      80         150           14
  4002  Zombie  2      32  8       11        3        3              3      90         150           14
`;

/** How they look, move and sound. The height is the model's, before its size. One gait serves for both speeds. */
const BODIES = `
  no  SIZE  HEIGHT  WALK_SPEED  RUN_SPEED  HIT_MATERIAL  SND_IDLE  SND_ATTACK  SND_HURT  SND_DIE
  1   100   70      150         300        0             101       101         102       102
  2   100   60      90          200        0             107       107         107       102
  3   100   190     150         320        1             105       105         106       106
  4   100   140     220         450        1             108       108         102       102
  5   100   120     170         380        1             103       103         104       104
  6   160   216     140         280        0             109       109         109       109
  4001  100  180     90          150        0             109       109         104       104
  4002  100  174     90          150        0             109       109         106       106
`;

/** Out of a hundred swings of a creature, how many strike twice at once, and how many knock their foe out. */
export const TRICKS: Readonly<Record<number, { twice?: number; knockOut?: number }>> = {
  2: { twice: 25 },
  3: { twice: 15 },
  5: { knockOut: 5 },
  6: { twice: 20, knockOut: 15 },
};

/** Who comes with a boss's plate and glow. */
export const BOSSES: readonly number[] = [6];

/** The people of the village. The client knows by their numbers that 1008 repairs, 1030 blesses and 1128 stores. */
const PEOPLE = `
  no    NAME                         LEVEL  HP   SIZE  HEIGHT  STORE_TABS
  1001  [Elder] Ondra Vell           30     400  100   176     -
  1002  [Ferrywoman] Marin Toll      18     300  100   174     -
  1003  [Grocer] Piet Ambler         12     260  104   184     1/2
  1004  [Angler] Tilda               1      60   72    174     -
  1005  [Birdwatcher] Osk            9      180  102   180     -
  1006  [Collier] Hesper Soot        22     340  100   174     -
  1007  [Lightkeeper] Ansel Vell     28     360  98    182     -
  1008  [Smith] Bram Harrow          25     500  108   184     3/4/11
  1030  [Visitor Guide] Daro's Fairy  10    200  72    174     -
  1120  [Clan Owner] Dozudave        40     500  102   182     -
  1121  [Clan War] Rerizo            45     600  100   176     -
  1122  [Clan House] Virevar         35     450  104   184     -
  1128  [Storekeeper] Aunt Pell      20     280  96    174     -
  3830  [Pet Trainer] Zovu           14     240  96    202     -
  3832  [Dragon Egg Master] Rodido   50     700  106   184     -
  3835  [Mayor] Rodido               50     700  106   184     -
  3840  [Union Steward] Ida Marl     40     600  102   174     -
  3841  [Outbreak Investigator] Vodu  24    320  98    182     -
`;

/** What players summon, and what it takes of their gauge. */
const SUMMONS = `
  no   NAME         LEVEL  HP   SIZE  HEIGHT  SUMMON_COST
  801  Bonfire      1      200  100   80      50
  802  Hearth Fire  1      200  100   80      50
`;

/** They stand in the clan house, to be hit. All look like the first. */
const DUMMIES = `
  no    NAME            LEVEL  HP     DEFENSE  MAGIC_DEFENSE  SIZE  HEIGHT  HIT_MATERIAL
  4004  Training Dummy  1      30000  4        3              100   200     1
  4005  Training Dummy  120    30000  260      200            112   200     1
  4006  Training Dummy  240    30000  620      480            124   200     1
`;
const [DUMMY, ...TALLER_DUMMIES] = Object.keys(rows(DUMMIES)).map(Number);
/** What the clans break in their war. */
export const WAR_CRYSTAL = { npcNo: 3850, maxHp: 1200 } as const;
const CRYSTAL_ROW = { NAME: 'War Crystal', LEVEL: 10, HP: 120, SIZE: 100, HEIGHT: 270, DEFENSE: 12, MAGIC_DEFENSE: 12 };

/** What the dragon egg's escorts meet. Each has the body of a creature above. */
const EGG_HUNTERS = `
  no    NAME           LEVEL  HP   ATTACK  ACCURACY  DEFENSE  MAGIC_DEFENSE  DODGE  ATK_SPEED  ATK_DISTANCE
  3870  Egg Raider     10     9    18      20        10       10             4      60         170
  3871  Egg Thief      10     18   1       1         10       10             4      100        180
  3872  Nest Guardian  10     130  26      20        30       30             4      60         320
`;
const BORROWED_BODIES: Readonly<Record<number, number>> = { 3870: 5, 3871: 3, 3872: 6 };

/** Villagers never hurry. */
const STROLL = { WALK_SPEED: 140, RUN_SPEED: 140 };

/** The quest trigger that a creature's death sets off. */
export const deathTriggerOf = (npcNo: number): string => `fallen-${npcNo}`;

const [ANGLER, FAIRY] = [1004, 1030];
const HEARTH_FIRE = 802;
/** No skill summons it: it burns for the developers, and looks the same. */
const BONFIRE = 801;

const bodies = rows(BODIES);
const people = rows(PEOPLE);
const npcs = {
  ...rows(CREATURES),
  ...rows(ZOMBIES),
  ...rows(SUMMONS),
  ...rows(DUMMIES),
  ...PET_NPCS,
  ...MOUNT_NPCS,
  ...people,
};
npcs[WAR_CRYSTAL.npcNo] = CRYSTAL_ROW;
for (const [number, row] of Object.entries(rows(EGG_HUNTERS))) {
  npcs[Number(number)] = { ...bodies[BORROWED_BODIES[Number(number)]], ...row };
}
for (const [number, npc] of Object.entries(npcs)) {
  npcs[Number(number)] = {
    ...npc,
    ...(number in people ? STROLL : bodies[Number(number)]),
    STRING_KEY: `NPC${number}`,
    ...(number in bodies && { DIE_QUEST: deathTriggerOf(Number(number)) }),
  };
}

export const LIST_NPC = layOut(NPC_DATA, npcs);

export const NPC_NAMES = Object.values(npcs).map((npc) => ({ key: String(npc.STRING_KEY), text: String(npc.NAME) }));

/** What each is drawn from: a folder of its own, in which lie its skeleton and motions. */
const FOLDERS: Readonly<Record<number, string>> = {
  ...MOUNT_FOLDERS,
  1: 'HOPPER',
  2: 'CRAB',
  3: 'HERON',
  4: 'MOTH',
  5: 'BOAR',
  6: 'UNDERTOW',
  [HEARTH_FIRE]: 'HEARTH',
  [DUMMY]: 'DUMMY',
  1001: 'ELDER',
  1002: 'FERRYWOMAN',
  1003: 'GROCER',
  1004: 'CHILD',
  1005: 'WATCHER',
  1006: 'BURNER',
  1007: 'LIGHTKEEPER',
  1008: 'SMITH',
  1120: 'REGISTRAR',
  1121: 'MARSHAL',
  1122: 'STEWARD',
  1128: 'KEEPER',
  3830: 'TRAINER',
  [WAR_CRYSTAL.npcNo]: 'CRYSTAL',
  3840: 'UNIONIST',
  3832: 'EGGMASTER',
  3841: 'INVESTIGATOR',
  4001: 'DROWNEDMAN',
  4002: 'DROWNEDWOMAN',
};

/** Motion files by the slot that a character plays them from. Villagers and mounts only stand and walk. */
function motionsOf(number: number): Record<number, string> {
  if (number === DUMMY) return { 0: 'STOP', 3: 'HIT' };
  if (number === WAR_CRYSTAL.npcNo) return { 0: 'STOP', 3: 'HIT', 4: 'DIE' };
  if (number === HEARTH_FIRE) return { 0: 'STOP' };
  return number in people || number in MOUNT_NPCS
    ? { 0: 'STOP', 5: 'RUN' }
    : { 0: 'STOP', 2: 'ATTACK', 3: 'HIT', 4: 'DIE', 5: 'RUN' };
}

/** Metres a second that the gait in a folder must cover, before the size of whoever goes with it. */
export function paceOf(folder: string): number {
  const row = LIST_NPC[Number(Object.keys(FOLDERS).find((key) => FOLDERS[Number(key)] === folder))];
  return Number(row[NPC_DATA.RUN_SPEED]) / Number(row[NPC_DATA.SIZE]);
}

/** Looks by number. The models stand in the list of NPC models in the order of the folders. */
export const NPC_LOOKS = {
  skeletons: [] as string[],
  animations: [] as string[],
  effects: ['3DDATA/EFFECT/CAMPFIRE.EFT'],
  characters: new Array<Character | null>(LIST_NPC.length).fill(null),
};

for (const [key, folder] of Object.entries(FOLDERS)) {
  const number = Number(key);
  const index = NPC_LOOKS.skeletons.push(`3DDATA/NPC/${folder}/${folder}.QMD`) - 1;
  const animations = new Map<number, number>();
  for (const [slot, motion] of Object.entries(motionsOf(number))) {
    animations.set(Number(slot), NPC_LOOKS.animations.push(`3DDATA/NPC/${folder}/${motion}.QMO`) - 1);
  }
  const name = String(LIST_NPC[number][NPC_DATA.NAME]);
  const effects = number === HEARTH_FIRE ? [{ boneIdx: 0, effectIdx: 0 }] : [];
  NPC_LOOKS.characters[number] = { skeletonIdx: index, name, models: [index], animations, effects };
}
NPC_LOOKS.characters[BONFIRE] = { ...NPC_LOOKS.characters[HEARTH_FIRE]!, name: 'Bonfire' };
for (const [number, lender] of Object.entries(BORROWED_BODIES)) {
  NPC_LOOKS.characters[Number(number)] = NPC_LOOKS.characters[lender];
}
for (const number of TALLER_DUMMIES) NPC_LOOKS.characters[number] = NPC_LOOKS.characters[DUMMY];
// The fairy goes about in the shape of the little angler.
NPC_LOOKS.characters[FAIRY] = NPC_LOOKS.characters[ANGLER];
// The mayor and the egg master are one man.
NPC_LOOKS.characters[MAYOR.npcNo] = NPC_LOOKS.characters[DRAGON_EGG_MASTER_NPC];

// Kittens share skeleton and gaits, and have a model for each colour.
const skeletonIdx = NPC_LOOKS.skeletons.push(PET_SKELETON) - 1;
const gaitOf = (name: string) => NPC_LOOKS.animations.push(`${PET_FOLDER}/${name}.QMO`) - 1;
const animations = new Map<number, number>().set(0, gaitOf('STOP')).set(5, gaitOf('RUN'));
for (const [i, [number, { NAME }]] of Object.entries(PET_NPCS).entries()) {
  const models = [FIRST_PET_MODEL + i];
  NPC_LOOKS.characters[Number(number)] = { skeletonIdx, name: String(NAME), models, animations, effects: [] };
}
