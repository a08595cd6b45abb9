import { expect, test } from 'vitest';
import { THRONE } from '#src/net/packets/game/arena/kingOfTheDragon';
import { Throne } from './Throne';

const { NEUTRAL, CAPTURING, CONTROLLED, CONTESTED } = THRONE;

// Each word is a second, and its letters are who stands in the circle. A capture takes three; x may not take the throne.
test.each([
  ['a a', CAPTURING, null, 2],
  ['a a a', CONTROLLED, 'a', 0],
  ['a a ab ab', CONTESTED, null, 2],
  ['a a ab a', CONTROLLED, 'a', 0],
  ['a a ab b', CAPTURING, null, 1],
  ['a a - a', CAPTURING, null, 1],
  ['a a a ab', CONTESTED, 'a', 0],
  ['a a a bc', CONTESTED, null, 0],
  ['a a a -', NEUTRAL, null, 0],
  ['x x x', NEUTRAL, null, 0],
  ['a ax', CONTESTED, null, 1],
])('the throne after "%s"', (seconds, ...expected) => {
  const throne = new Throne<string>(3);
  for (const inside of seconds.split(' ')) throne.judge([...inside.replace('-', '')], 1, (who) => who !== 'x');
  expect([throne.state, throne.king, throne.captureMs]).toEqual(expected);
});
