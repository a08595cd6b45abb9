/*
 * Encodes a small list, reads it back whole and cut short, and then hands the same file to the
 * shared damage check.
 */
import { expect, test } from 'vitest';
import { encodeCharacterList } from '#sampleworld/formats/models/encodeCharacterList';
import { BinaryReader } from '../../util/BinaryReader';
import { checkDamagedFiles } from '../testing/checkDamagedFiles';
import { CharacterList } from './CharacterList';

const LIST = {
  skeletons: ['3DDATA/NPC/HERON.QMD'],
  animations: ['STAND.QMO', 'FLY.QMO'],
  effects: ['RIPPLE.EFT'],
  characters: [
    null,
    {
      skeletonIdx: 0,
      name: 'Heron',
      models: [4, 5],
      animations: new Map([
        [0, 0],
        [3, 1],
      ]),
      effects: [{ boneIdx: 2, effectIdx: 0 }],
    },
    { skeletonIdx: 0, name: '', models: [], animations: new Map(), effects: [] },
  ],
};

test('keeps each character at its number', () => {
  const file = encodeCharacterList(LIST);
  // The copy's buffer holds exactly these bytes, even where the array is a view into a larger one.
  const open = (bytes: Uint8Array) => new CharacterList(new BinaryReader(bytes.slice().buffer));
  expect(open(file)).toEqual(LIST);
  // The missing byte belongs to the last character, which is dropped whole.
  expect(open(file.slice(0, -1)).characters).toEqual(LIST.characters.slice(0, -1));
  // The count and the skeleton path's 20 letters leave too little for `STAND.QMO`, so the cut
  // comes before the characters.
  expect(open(file.slice(0, 30)).characters).toEqual([]);
});

test('damage ends in an error or in a list', () => {
  checkDamagedFiles<CharacterList>({
    file: encodeCharacterList(LIST),
    load: (path, callback, errorCallback) => CharacterList.load(path, callback, errorCallback),
  });
});
