import { SkillDataManager } from '#src/datamanagers/SkillDataManager';
import { JOB_NAMES } from '#src/gamedata/character/jobWeights';
import { requiredSkills } from '#src/gamedata/skills/learning';
import {
  offeredSkills,
  TREE_ART_PATH,
  TREE_CELLS,
  TREE_COLS,
  TREE_PITCH,
  TREE_ROWS,
  treesOf,
} from '#src/gamedata/skills/skillTrees';
import { ICON_SIZE } from '#src/helpers/icons/sheets';
import { SKILL_TABLE } from '#src/loaders/columns';
import { DataTable } from '#src/loaders/tables/DataTable';
import { BinaryReader } from '#src/util/BinaryReader';
import { encodeDataTable } from '../formats/tables/encodeDataTable';
import { encodeTexture } from '../formats/textures/encodeTexture';
import { LIST_SKILL } from '../tables/skills/skills';
import { writeFiles } from '../writeFiles';
import { Easel } from './painting/Easel';
import { SKILL_ICONS } from './SKILL_ICONS';

type Rgba = readonly [number, number, number, number];

const [WIDTH, HEIGHT] = [TREE_COLS * TREE_PITCH, TREE_ROWS * TREE_PITCH];
/** A cell stands so many pixels around its icon. */
const RIM = 2;
const HALF = ICON_SIZE / 2 + RIM;
const BRASS: Rgba = [150, 114, 66, 255];
const FAINT_BRASS: Rgba = [185, 141, 79, 40];
const SOCKET: Rgba = [78, 62, 42, 255];
/** How bright a skill is that isn't learned, in red, green and blue. */
const GREY = [0.72, 0.68, 0.62];

const middleOf = (cell: number) => ({
  x: (cell % TREE_COLS) * TREE_PITCH + HALF,
  y: Math.floor(cell / TREE_COLS) * TREE_PITCH + HALF,
});

/** Paints each tree of the skill book from the skill table: its skills in grey, and a line to each from what it needs. */
export async function writeSkillTrees(folder: string): Promise<void> {
  const table = new SkillDataManager();
  table.data = new DataTable(new BinaryReader(encodeDataTable(LIST_SKILL).buffer), 'LIST_SKILL');
  const trees = Object.keys(JOB_NAMES).flatMap((job) => treesOf(Number(job)));
  const files = new Map<string, Uint8Array>();
  for (const tree of trees) {
    const path = `${TREE_ART_PATH}${tree.art}.DDS`;
    if (files.has(path)) continue;
    const data = paintTree(table, offeredSkills(table, tree));
    files.set(path, encodeTexture({ width: WIDTH, height: HEIGHT, data }, 'RGBA', { mipmaps: false }));
  }
  await writeFiles(folder, files);
}

function paintTree(table: SkillDataManager, skills: ReadonlyMap<number, number>): Uint8ClampedArray {
  const data = new Uint8ClampedArray(WIDTH * HEIGHT * 4);
  const box = (left: number, top: number, right: number, bottom: number, colour: Rgba) => {
    for (let y = top; y < bottom; y++) for (let x = left; x < right; x++) data.set(colour, 4 * (y * WIDTH + x));
  };

  // A lattice of small diamonds
  for (let cell = 0; cell < TREE_CELLS; cell++) {
    const { x, y } = middleOf(cell);
    for (let i = 1; i <= 4; i++) box(x - i, y - 5 + i, x + i, y + 5 - i, FAINT_BRASS);
  }

  for (const [cell, skillIdx] of skills) {
    const needed = requiredSkills(table, table.getData(skillIdx)!).map(({ skillId }) => skillId);
    for (const [fromCell] of [...skills].filter(([, each]) => needed.includes(each))) {
      const [from, to] = [middleOf(fromCell), middleOf(cell)];
      box(Math.min(from.x, to.x) - 1, from.y - 1, Math.max(from.x, to.x) + 1, from.y + 1, BRASS);
      box(to.x - 1, from.y, to.x + 1, to.y, BRASS);
      for (let i = 1; i <= 6; i++) box(to.x - i, to.y - HALF - 2 - i, to.x + i, to.y - HALF - 1 - i, BRASS);
    }
  }

  for (const [cell, skillIdx] of skills) {
    const { x, y } = middleOf(cell);
    box(x - HALF + 1, y - HALF + 1, x + HALF - 1, y + HALF - 1, SOCKET);
    const [backdrop, picture] = SKILL_ICONS.cells.get(Number(table.getData(skillIdx)![SKILL_TABLE.ICON]))!;
    const { pixels } = new Easel(ICON_SIZE).backdrop(backdrop, 1).paint(picture);
    for (let at = 0; at < ICON_SIZE ** 2; at++) {
      const light = 0.3 * pixels[3 * at] + 0.59 * pixels[3 * at + 1] + 0.11 * pixels[3 * at + 2];
      const [left, top] = [x - HALF + RIM + (at % ICON_SIZE), y - HALF + RIM + Math.floor(at / ICON_SIZE)];
      data.set([...GREY.map((share) => share * light), 255], 4 * (top * WIDTH + left));
    }
  }
  return data;
}
