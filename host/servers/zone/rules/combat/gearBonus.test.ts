/*
 * Checks what refining and gems add to the figures told to a client. Each case reads the figures
 * twice, with a plain piece and with the improved one, and compares the differences with the
 * expected gains.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { makeItem } from '#host/servers/itemRows';
import { makeCharacter } from '#host/servers/makeCharacter';
import type { GameServers } from '#host/servers/startGameServers';
import { startOnTables } from '#host/servers/testing/startOnTables';
import { INVEQUIPIDX, ITMPARTTOTYPE } from '#src/constants/items';
import type { Item } from '#src/net/packets/values/packedItem';
import { CharacterFigures } from './figures';

const { WEAPON, ARMOR, SHIELD, RING } = INVEQUIPIDX;
const PLUS_SEVEN = { refine: 7 * 16 };

let games: GameServers;
// No case sends the server a request; it is kept in `games` so that it can be closed at the end.
beforeAll(async () => {
  games = await startOnTables('secret', { speed: 0 });
});
afterAll(() => games.close());

test.each<[what: string, slot: number, itemNo: number, change: Partial<Item>, gain: object]>([
  ['a refined weapon', WEAPON, 3, PLUS_SEVEN, { atk: 19, acc: 8 }],
  ['refined armour', ARMOR, 3, PLUS_SEVEN, { def: 19, mdef: 9, dodge: 8 }],
  ['a refined shield, without dodge', SHIELD, 2, PLUS_SEVEN, { def: 16, mdef: 9 }],
  ['a refined ring: nothing', RING, 1, PLUS_SEVEN, {}],
  ['a gem', WEAPON, 3, { gem: 302 }, { atk: 7 }],
  ['a gem of health', WEAPON, 3, { gem: 412 }, { hpRecovery: 7 }],
  ['a gem of mana', WEAPON, 3, { gem: 432 }, { mpRecovery: 7 }],
])('the server counts %s', (_, slot, itemNo, change, gain) => {
  // A new character each time, without statuses or clans, so that the two readings differ by the
  // piece alone.
  const wearing = (particulars: Partial<Item>): Record<string, number> => {
    const character = makeCharacter('Ann', 1, 1, 1);
    character.bag.slots[slot] = { ...makeItem(ITMPARTTOTYPE[slot], itemNo)!, ...particulars };
    return new CharacterFigures(character, []).told;
  };
  const [plain, better] = [wearing({}), wearing(change)];
  const gains = ['atk', 'acc', 'def', 'mdef', 'dodge', 'hpRecovery', 'mpRecovery'].map((figure) => [
    figure,
    better[figure] - plain[figure],
  ]);
  // Figures that stay the same drop out, so a gain that the case does not name fails it as well.
  expect(Object.fromEntries(gains.filter(([, by]) => by))).toEqual(gain);
});
