/*
 * Checks the packet declarations under the game and world folders as a group, so that a new one is
 * covered as soon as it is exported. Packets are filled with repeatable pseudo-random bytes, then
 * read, rebuilt and read again. Further tests build pushes from no fields, look for objects shared
 * between records, and feed damaged packets to an offline client.
 */
import { expect, test, vi } from 'vitest';
import type { PacketType } from '../PacketType';
import { TorvPacket } from '../TorvPacket';
import { offlineClient } from '../testing/offlineClient';

type AnyPacket = PacketType<unknown>;

/**
 * Eager loading gives the modules at once, which the list below needs because the tests loop over
 * it.
 */
const modules = import.meta.glob<Record<string, AnyPacket>>(['./{game,world}/**/*.ts', '!**/*.test.ts'], {
  eager: true,
});
/**
 * Exports without a command, such as constants, are left out. The server is the folder after the
 * dot: "./game/zone/objects.ts" gives "game".
 */
const packets = Object.entries(modules).flatMap(([file, module]) =>
  Object.entries(module)
    .filter(([, kind]) => kind?.cmd !== undefined)
    .map(([name, kind]) => ({ name: `${file} ${name}`, kind, server: file.split('/')[1] })),
);

/** A packet whose bytes are small, so that its lists and texts are short. */
function somePacket({ cmd, action }: AnyPacket, seed: number, length = 2000): TorvPacket {
  const packet = new TorvPacket(cmd, length + TorvPacket.RECV_SLACK);
  packet.dataLength = length;
  // A fixed seed gives the same bytes on each run, and the remainder keeps them between 0 and 3,
  // so a count byte asks for at most three elements.
  for (let i = 0, state = seed; i < length; i++) {
    state = (Math.imul(state, 1103515245) + 12345) >>> 0;
    packet.data[i] = (state >>> 16) % 4;
  }
  // The action takes the first byte, so it has to replace the random one.
  if (action !== undefined) packet.data[0] = action;
  return packet;
}

test('what one side writes, the other reads', () => {
  expect(packets.length).toBeGreaterThan(100);
  // A path with a subfolder splits into four pieces, one directly in a server's folder into three.
  const inSubjects = packets.filter(({ name }) => name.split('/').length > 3);
  expect(new Set(inSubjects.map(({ server }) => server)), 'all floors are searched').toEqual(
    new Set(['game', 'world']),
  );
  for (const { name, kind } of packets) {
    for (const seed of [1, 2, 3]) {
      // Random bytes may hold padding that isn't kept, so the records are compared and not the
      // bytes.
      const record = kind.read(somePacket(kind, seed));
      const packet = kind.build(record, 65000);
      expect(kind.read(packet), name).toEqual(record);
      expect(packet.readPos, `${name} is read to its end`).toBe(packet.dataLength);
    }
  }
});

test('every push has a name of its own, and goes out with whatever fields are given', () => {
  const pushes = packets.filter(({ kind }) => kind.from === 'server');
  const names = pushes.map(({ name }) => name.split(' ')[1]);
  // indexOf finds the first place of a name, so what remains are the repeats.
  expect(names.filter((name, i) => names.indexOf(name) !== i)).toEqual([]);
  for (const { name, kind } of pushes) {
    const packet = kind.build({});
    kind.read(packet);
    expect(packet.readPos, name).toBe(packet.dataLength);
  }
});

test('no two records share anything that a listener could change', () => {
  const objectsIn = (value: unknown): unknown[] =>
    typeof value === 'object' && value !== null ? [value, ...Object.values(value).flatMap(objectsIn)] : [];
  for (const { name, kind } of packets.filter(({ kind }) => kind.from === 'server')) {
    // Each read gets a packet of its own with equal content; an object found in both records must
    // come from a shared default.
    for (const make of [() => kind.build({}), () => somePacket(kind, 1)]) {
      const first = new Set(objectsIn(kind.read(make())));
      expect(
        objectsIn(kind.read(make())).filter((object) => first.has(object)),
        name,
      ).toEqual([]);
    }
  }
});

test('a packet cut short or full of nonsense costs nothing but itself', () => {
  for (const channel of ['log', 'warn', 'error'] as const) vi.spyOn(console, channel).mockReturnValue();
  const { hear } = offlineClient();
  const pushes = packets.filter(({ kind, server }) => kind.from === 'server' && server === 'game');
  const sound = pushes.find(({ name }) => name.endsWith(' teleport'))!.kind.build({ zoneNo: 7 });
  for (const { name, kind } of pushes) {
    const nonsense = somePacket(kind, 1, 60);
    // Filling starts at byte 1 to keep the action, so the packet still reaches its own reader.
    nonsense.data.fill(0xff, 1, 60);
    const short = [0, 1, 5, 30].map((length) => somePacket(kind, 2, length));
    for (const damaged of [nonsense, ...short]) {
      // The intact teleport is sent behind each damaged packet and must still be the last thing
      // heard.
      expect(hear(damaged, sound).at(-1), name).toEqual(['teleport', expect.objectContaining({ zoneNo: 7 })]);
    }
  }
});
