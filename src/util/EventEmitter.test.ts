/*
 * Pins the order in which listeners hear an event while the list changes under the walk. Each
 * table row registers listeners through `prepare`; `heard` then emits twice and joins the names
 * called, one group per emit. So 'a b' means a alone at the first emit and b alone at the second.
 */
import { expect, test } from 'vitest';
import { EventEmitter } from './EventEmitter';

/** Emits twice and tells who heard what. */
function heard(prepare: (emitter: EventEmitter, say: (name: string) => () => void) => void): string {
  const emitter = new EventEmitter();
  const emits: string[] = [];
  const say = (name: string) => () => {
    // Adds to the newest entry, so a call from a nested emit counts towards the outer one.
    emits[emits.length - 1] += name;
  };
  prepare(emitter, say);
  for (let i = 0; i < 2; i++) {
    // The entry must exist before the emit; it stays empty if nobody hears.
    emits.push('');
    emitter.emit('x');
  }
  return emits.join(' ');
}

test.each<[string, Parameters<typeof heard>[0], string]>([
  ['a one-shot listener hides the event from the next one', (e, say) => e.once('x', say('a')).on('x', say('b')), 'a b'],
  ['two one-shot listeners take one event each', (e, say) => e.once('x', say('a')).once('x', say('b')), 'a b'],
  [
    'a listener removed ahead is passed over, the one behind it is not',
    (e, say) => {
      // Removal goes by identity, and each `say` call makes a new function, so this one is kept.
      const b = say('b');
      e.on('x', () => e.removeEventListener('x', b))
        .on('x', b)
        .on('x', say('c'));
    },
    'c c',
  ],
  ['a listener added during the walk is still called', (e, say) => e.on('x', () => e.once('x', say('a'))), 'a a'],
  ['clearing ends the walk', (e, say) => e.on('x', () => e.clearEventListeners()).on('x', say('a')), ' '],
  [
    'a one-shot listener that emits again is not called again',
    (e, say) => e.once('x', () => e.emit('x')).on('x', say('a')),
    'a a',
  ],
  [
    'each registration counts, and each removal takes one',
    (e, say) => {
      const a = say('a');
      e.on('x', a).on('x', a);
      e.removeEventListener('x', a);
    },
    'a a',
  ],
])('%s', (_, prepare, expected) => {
  expect(heard(prepare)).toBe(expected);
});

test('a listener that throws ends the emit', () => {
  const fail = () => {
    throw new Error('no');
  };
  expect(() => heard((e, say) => e.on('x', fail).on('x', say('a')))).toThrow('no');
});
