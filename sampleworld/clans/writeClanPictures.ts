/*
 * Paints a flag and a photo for each clan in the list below and writes them as PNG files into the
 * clans' folder, together with a JSON list of who flies which flag. A clan's number is its place
 * in the list, and it ties the JSON entry to both file names.
 */
import { encodePng } from '../formats/encodePng';
import type { Pixels } from '../formats/textures/encodeTexture';
import { bolt, eye, feather, flame, heart } from '../icons/pictures/signs';
import { writeFiles } from '../writeFiles';
import { CLAN_FOLDER, clanPictureFile, FLAG_LIST } from './CLAN_FOLDER';
import { type Arms, FLAG_BREADTH, PORTRAIT_BREADTH, paintFlag, paintPortrait } from './paintArms';

/**
 * Flags come out 240 wide, photos 317, rounded from 317.25.
 */
const HEIGHT = 384;

/** The first clans that are founded get these numbers, and so these pictures. */
const CLANS: readonly (Arms & { name: string; slot: number })[] = [
  { name: 'Lampkeepers', slot: 6, field: 'ember', sign: flame, members: ['ember', 'sand', 'rose'] },
  { name: 'Herons', slot: 4, field: 'moss', sign: feather, members: ['moss', 'linen', 'lake'] },
  { name: 'Stormcallers', slot: 8, field: 'dusk', sign: bolt('gold'), members: ['dusk', 'snow', 'night'] },
  { name: 'Night Watch', slot: 2, field: 'night', sign: eye('frost'), members: ['night', 'lake', 'iron'] },
  { name: 'True Hearts', slot: 10, field: 'linen', sign: heart('ember'), members: ['rose', 'linen', 'ember'] },
];

/** Writes the flags and photos that the host serves in place of a website. */
export async function writeClanPictures(folder: string): Promise<void> {
  // Numbers count from 1: Lampkeepers are clan 1 in slot 6. Moving a clan within the list changes
  // its number and its files' names.
  const slots = CLANS.map(({ name, slot }, i) => ({ slot, clan_id: i + 1, name }));
  const files = new Map<string, Uint8Array>([[FLAG_LIST, Buffer.from(JSON.stringify(slots, null, 2))]]);
  CLANS.forEach((clan, i) => {
    files.set(clanPictureFile('flag', i + 1), toPng(paintFlag(clan, Math.round(HEIGHT * FLAG_BREADTH), HEIGHT)));
    files.set(
      clanPictureFile('photo', i + 1),
      toPng(paintPortrait(clan, Math.round(HEIGHT * PORTRAIT_BREADTH), HEIGHT)),
    );
  });
  await writeFiles(`${folder}/${CLAN_FOLDER}`, files);
}

function toPng({ width, height, data }: Pixels): Uint8Array {
  // Drops each fourth byte, the opacity, as the encoder is given three per pixel: of bytes 0 to 7,
  // 3 and 7 go.
  return encodePng(width, height, Uint8Array.from(data.filter((_, i) => i % 4 < 3)));
}
