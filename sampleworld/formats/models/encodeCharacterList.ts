/*
 * Writes three counted lists of paths and then the characters, which refer to skeletons and
 * effects by index.
 */
import type { Character, CharacterList } from '#src/loaders/models/CharacterList';
import { ByteWriter } from '../ByteWriter';

/** Encodes a character list (CHR). */
export function encodeCharacterList(list: Pick<CharacterList, keyof CharacterList>): Uint8Array<ArrayBuffer> {
  const out = new ByteWriter();
  for (const paths of [list.skeletons, list.animations, list.effects]) {
    out.u16(paths.length);
    for (const path of paths) out.str(path);
  }
  out.u16(list.characters.length);
  for (const character of list.characters) {
    // A gap keeps its place as a single zero byte, so that the characters after it keep their
    // numbers.
    if (character) writeCharacter(out, character);
    else out.u8(0);
  }
  return out.toBytes();
}

function writeCharacter(out: ByteWriter, character: Character): void {
  const { skeletonIdx, name, models, animations, effects } = character;
  out.u8(1).u16(skeletonIdx).str(name);
  out.u16(models.length, ...models);
  // The count is of pairs, not of numbers: 0 with 5 and 1 with 7 are written as 2, 0, 5, 1, 7.
  out.u16(animations.size, ...[...animations].flat());
  out.u16(effects.length, ...effects.flatMap(({ boneIdx, effectIdx }) => [boneIdx, effectIdx]));
}
