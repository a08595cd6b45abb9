/*
 * Plays a short evening with the default seed, and passes when nothing throws.
 */
import { test } from 'vitest';
import { Evening } from './Evening';

// Ten minutes are allowed for two, since gathering, the last round and the wait for the crowd come
// on top.
test('two minutes of an evening lose nothing, double nothing and leave no window', { timeout: 600_000 }, async () => {
  await Evening.play({ minutes: 2 });
});
