/*
 * Puts pictures and a list of flag slots into a temporary folder that the host is given, sends a
 * visitor to a land, and reads back from the page which of the land's textures have become
 * canvases, and in what colour. The files must be written before each visit, as it is the visit
 * that is expected to bring them in.
 */
import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type * as THREE from 'three';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { encodePng } from '#sampleworld/formats/encodePng';
import { PLACES } from '#sampleworld/tables/zones/places';
import { openPlayground, type Playground, type Visitor } from '../support/openPlayground';

const [UNDERCROFT, HOUSE] = [2, 40];
const [RED, BLUE] = [
  [255, 0, 0],
  [0, 0, 255],
];

let folder: string;
let game: Playground;
let torv: Visitor;

const upload = (file: string, colour: number[]) =>
  writeFile(join(folder, file), encodePng(1, 1, Uint8Array.from(colour)));
const fly = (...slots: object[]) => writeFile(join(folder, 'flags.json'), JSON.stringify(slots));
const visit = (zoneNo: number) => torv.send(PLACES[zoneNo].start.x, PLACES[zoneNo].start.y, zoneNo);

/** The colour of each of the land's pictures that another has taken the place of, by its file's name. */
function replaced(): Promise<Record<string, number[]>> {
  return torv.page.evaluate(() => {
    const { materials, data } = GZM.map!.decoModelMgr!;
    const colours = [...materials].flatMap(([i, { map }]) => {
      const { image } = map as THREE.Texture;
      // A canvas marks a picture that was replaced; a material with any other image is left out,
      // so an empty record means the land kept its own.
      if (!(image instanceof HTMLCanvasElement)) return [];
      // One pixel will do, because each upload is a single pixel of one colour.
      const [red, green, blue] = image.getContext('2d')!.getImageData(9, 9, 1, 1).data;
      return [[/(\w+)\.DDS/.exec(data.materials[i].texturePath)![1], [red, green, blue]]];
    });
    return Object.fromEntries(colours);
  });
}
const soon = () => expect.poll(replaced);

beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'clans-'));
  game = await openPlayground({ clanPictures: folder });
  torv = await game.enter({ at: { ...PLACES[HOUSE].start, zoneNo: HOUSE } });
  game.host.games.accounts.clans.found(torv.character, { name: 'Herons', slogan: '', back: 1, logo: 1 });
});
afterAll(async () => {
  // The host goes first, as it was given the folder that is removed next.
  await game?.close();
  await rm(folder, { recursive: true });
});

test("flags and photo are the host's at each visit; what makes no sense leaves the land's own", async () => {
  await writeFile(join(folder, 'flag-2.png'), 'no picture');
  // Red in slot 3, then blue in slot 5: the second round fails if the first one's colour or slot
  // lingers, because the whole record is compared.
  for (const [colour, slot] of [
    [RED, 3],
    [BLUE, 5],
  ] as const) {
    await Promise.all([upload('flag-1.png', colour), upload('photo-1.png', colour)]);
    // Just the last entry may show, with its slot given as text. Slots 0 and 12 and the clan whose
    // file is no picture must add nothing to the record.
    await fly(
      { slot: 0, clan_id: 1 },
      { slot: 12, clan_id: 1 },
      { slot: 1, clan_id: 2 },
      { slot: `${slot}`, clan_id: 1 },
    );
    await visit(UNDERCROFT);
    await soon().toEqual({ [`CLANFLAG_DEFAULT0${slot}`]: colour });
    await visit(HOUSE);
    await soon().toEqual({ CH_CLANPHOTO: colour });
  }
  expect(game.errors).toEqual([]);
});
