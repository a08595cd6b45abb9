/*
 * Runs the zone server's request handlers directly, with slot numbers that the bag doesn't have.
 * Each request is built from a blank packet, whose field names tell which fields hold slots.
 * Faults are gathered and compared at the end, so one run shows all of them.
 */
import { expect, test } from 'vitest';
import { TorvPacket } from '#src/net/TorvPacket';
import { FIRST_BAG_SLOT } from '../itemRows';
import { openVillage } from '../testing/openVillage';
import { familiesOf } from './familiesOf';

const { games, ann } = await openVillage({ speed: 0 });
const player = games.zone.zones.playerOf(ann.character)!;
const { bag } = ann.character;
/**
 * A copy, since handlers change the bag's own array.
 */
const carried = [...bag.slots];

/** Room for the fields of any request; all of them read as zero. */
const BLANK_BYTES = 256;

test('no request stumbles over a slot beyond the bag, whatever lies in the other slots that it names', () => {
  const beyond = [carried.length, 0xff];
  const others = [...beyond, ...[...carried.keys()].filter((slot) => slot >= FIRST_BAG_SLOT && carried[slot])];
  const tried = new Set<string>();
  const faults = new Set<string>();

  for (const { kind, run } of familiesOf(games.accounts).flatMap(({ answers }) => answers)) {
    const blank = kind.read(new TorvPacket(kind.cmd, BLANK_BYTES)) as Record<string, unknown>;
    const fields = Object.keys(blank).filter((field) => /slot/i.test(field));
    const naming = (field: string, slot: number) => {
      const value = blank[field];
      return { [field]: Array.isArray(value) ? value.map(() => slot) : slot };
    };
    for (const field of fields) {
      tried.add(field);
      // With three filled bag slots, `others` has five entries, which makes 2 × 5 = 10 runs for
      // each field.
      for (const [slot, other] of beyond.flatMap((slot) => others.map((other) => [slot, other]))) {
        // Refills the same array in place, undoing whatever the last handler moved or added.
        bag.slots.splice(0, Infinity, ...carried);
        const request = Object.assign(
          { ...blank, count: 1, quantity: 1, amount: 1 },
          ...fields.map((each) => naming(each, each === field ? slot : other)),
        );
        try {
          run(player, request as never);
          // Writing past the end of an array raises no error but lengthens it, so the length has
          // to be checked.
          if (bag.slots.length !== carried.length) throw new Error('The bag has grown');
        } catch (error) {
          faults.add(`0x${kind.cmd.toString(16)} ${field}: ${error}`);
        }
      }
    }
  }
  expect([...faults]).toEqual([]);
  // Guards against an empty pass, in which the pattern matched no field and nothing was run.
  expect(tried).toContain('combinedSlot');
});
