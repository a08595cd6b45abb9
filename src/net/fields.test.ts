/*
 * Sends records through field lists and back, then feeds hand-made bytes to the optional and
 * open-ended fields. The first test only shows that build and read agree; the second also pins
 * byte counts and layouts, low byte first.
 */
import * as THREE from 'three';
import { expect, test } from 'vitest';
import {
  bool,
  ending,
  type Fields,
  is,
  list,
  metres,
  pad,
  point,
  rest,
  str,
  tail,
  text,
  times,
  u8,
  u16,
  u32,
  when,
} from './fields';
import { push } from './PacketType';
import { TorvPacket } from './TorvPacket';

/** The packet as the other side gets it: no spare room but the usual slack. */
function received(bytes: number[]): TorvPacket {
  const packet = new TorvPacket(0x835, bytes.length + TorvPacket.RECV_SLACK);
  packet.data.set(bytes);
  // Setting the bytes directly leaves the length alone, and the guards measure what is left by
  // dataLength.
  packet.dataLength = bytes.length;
  return packet;
}

/**
 * `kind` must stand before `_summon`, which looks it up in the record read so far.
 */
const FIELDS = {
  action: is(u8, 5),
  name: str,
  label: text(4),
  _unused: pad(2),
  percent: u16.over(10),
  place: point,
  width: metres,
  rows: list(u8, { rank: u16, alive: bool }),
  pair: times(2, u8),
  kind: u8,
  _summon: when('kind', 2, { owner: u16 }),
  _boss: tail(1, { topN: u8, winners: list(u8, str, 1) }, { topN: 10, winners: [] }),
  _hp: tail(4, { maxHp: u32, _speed: tail(2, { speed: u16 }) }),
} satisfies Fields;

const FULL = {
  action: 5,
  name: 'Ann',
  label: 'long',
  percent: 12.5,
  place: new THREE.Vector2(10, -20),
  width: 1.5,
  rows: [
    { rank: 1, alive: true },
    { rank: 2, alive: false },
  ],
  pair: [7, 8],
  kind: 2,
  owner: 99,
  topN: 3,
  winners: ['Bo', 'Cy'],
  maxHp: 70000,
  speed: 300,
};

test('a record comes out as it went in, optional tails included', () => {
  const kind = push(0x835, FIELDS);
  const { speed, maxHp, ...noHp } = FULL;
  const { topN, winners, ...plain } = noHp;
  for (const [sent, expected] of [
    [FULL, FULL],
    [
      { ...noHp, maxHp },
      { ...noHp, maxHp },
    ],
    [noHp, noHp],
    [plain, { ...plain, topN: 10, winners: [] }],
    // A later tail brings the earlier ones along
    [
      { ...plain, maxHp, speed },
      { ...plain, topN: 0, winners: [], maxHp, speed },
    ],
  ]) {
    // In the last case `_boss` goes out only because `_hp` follows it, so topN comes back as the
    // written 0, not the default 10.
    const packet = kind.build(sent);
    const read = kind.read(packet);
    expect(read).toEqual(expected);
    expect(packet.readPos).toBe(packet.dataLength);
  }
});

test('guards count the bytes that are left', () => {
  const kind = push(1, { _a: tail(3, { a: u16, _b: tail(2, { b: u16 }) }), rows: rest({ x: u8 }) });
  // Two bytes are too few for the outer tail, so both become rows; with three, `a` takes two and
  // `_b` lacks a byte.
  expect(kind.read(received([1, 0]))).toEqual({ rows: [{ x: 1 }, { x: 0 }] });
  expect(kind.read(received([1, 0, 9]))).toEqual({ a: 1, rows: [{ x: 9 }] });
  expect(kind.read(received([1, 0, 9, 0, 4]))).toEqual({ a: 1, b: 9, rows: [{ x: 4 }] });

  const roster = push(1, { rows: list(u16, { idx: u16, team: u8 }, 3) });
  // The count says five, but after two entries one byte is left, fewer than three, so reading
  // stops.
  const read = roster.read(received([5, 0, 1, 0, 1, 2, 0, 2, 9]));
  expect(read.rows).toEqual([
    { idx: 1, team: 1 },
    { idx: 2, team: 2 },
  ]);

  const level = push(1, {
    a: u8,
    _closing: tail(2, { _zero: pad(2) }),
    _x: ending(4, 0xb17a, { level: u16 }, { level: 0 }),
  });
  expect(level.read(received([1, 0, 0]))).toEqual({ a: 1, level: 0 });
  expect(level.read(received([1, 0, 0, 0x7a, 0xb1, 7, 0]))).toEqual({ a: 1, level: 7 });
  // Padding alone never makes `_closing` wanted; the ending behind it brings it along: 1 + 2 + 2 +
  // 2 bytes.
  expect(level.build({ a: 1, level: 7 }).dataLength).toBe(7);
});
