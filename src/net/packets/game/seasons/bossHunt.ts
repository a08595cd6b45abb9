/*
 * Describes the four pushes under 0x7fb that tell a client about bosses: the roster, a damage
 * ranking, a result and a rage. The roster is built in two steps: the list of bosses fills the
 * record first, then the tracking part lays a spot over each boss it can match by map and NPC.
 * That order is needed, because the second step looks its bosses up in the record. The ranking and
 * the result share one set of rank fields.
 */
import { as, bool, type Field, f32, list, type Part, record, str, tail, times, u8, u16, u32 } from '#src/net/fields';
import { push } from '#src/net/PacketType';

/** Where a boss of the roster is, and for whom; in metres. */
interface Spot {
  bracketMin: number;
  bracketMax: number;
  bossLevel: number;
  mapLevel: number;
  x: number;
  y: number;
}
/**
 * The spot's fields are optional, since the roster list alone doesn't bring them; a matching spot
 * sets all of them at once.
 */
interface Boss extends Partial<Spot> {
  mapId: number;
  npcId: number;
  killed: boolean;
  name: string;
}

const bosses: Field<Boss[]> = list(u16, { mapId: u32, npcId: u16, killed: bool, name: str });
const spots = list(u16, {
  mapId: u32,
  npcId: u16,
  bracketMin: u16,
  bracketMax: u16,
  bossLevel: u16,
  mapLevel: u16,
  x: f32,
  y: f32,
});
type TrackedBoss = Boss & Spot;
/**
 * A boss counts as tracked once its bracketMin is set, even to 0, and the other spot fields are
 * taken to be there with it.
 */
const tracked = (record: object) =>
  ((record as { bosses?: Boss[] }).bosses ?? []).filter((boss): boss is TrackedBoss => boss.bracketMin !== undefined);

/** The spots come behind the roster, each with the key of its boss. */
const tracking: Part<object> = {
  readInto(packet, record) {
    // A packet may end right behind the roster; its bosses then stay without spots.
    if (packet.isReadEof()) return;
    for (const { mapId, npcId, ...spot } of spots.read(packet)) {
      // Map and NPC together make the key. A spot without its boss in the roster is dropped, and
      // of two bosses with the same key only the first gets it.
      const boss = (record.bosses as Boss[]).find((each) => each.mapId === mapId && each.npcId === npcId);
      if (boss) Object.assign(boss, spot);
    }
  },
  writeFrom: (packet, record) => spots.write(packet, tracked(record)),
  wanted: (record) => tracked(record).length > 0,
};

/** Times are Unix seconds. */
export const bossRoster = push(0x7fb, 0x01, {
  active: bool,
  startedAt: u32,
  endsAt: u32,
  minDamagePercent: u32,
  bosses,
  _tracking: tracking,
  _rules: tail(1, { minDamagePermille: u32, levelGate: bool, topN: u8, randomWinners: u8, randomPoints: u8 }),
  _schedule: tail(1, {
    schedule: record({
      enabled: bool,
      windows: times(2, { hour: u8, minute: u8, world: u16 }),
      durationMinutes: u16,
    }),
  }),
});

/** Who did most damage, and the receiver's own place: 0 without any damage. */
const ranks = {
  top: as(
    list(u8, { name: str, damage: u32 }),
    (rows) => rows.map((row, i) => ({ rank: i + 1, ...row })),
    (rows) => rows,
  ),
  myRank: u8,
  myDamage: u32,
};

/**
 * The rows of top carry no rank on the wire: the first reads as rank 1 and the second as rank 2,
 * so they must be written in order.
 */
export const bossRanking = push(0x7fb, 0x02, {
  mapId: u32,
  npcId: u16,
  name: str,
  hp: u32,
  maxHp: u32,
  endsAt: u32,
  ...ranks,
  _levels: tail(
    1,
    { requiredDamage: u32, bracketMin: u16, bracketMax: u16, bossLevel: u16, mapLevel: u16 },
    { requiredDamage: 0, bracketMin: 0, bracketMax: 0, bossLevel: 0, mapLevel: 0 },
  ),
});

export const PAY_CAPPED = 1;
export const PAY_UNDER_MINIMUM = 2;
export const PAY_MISSED_DRAW = 3;

/**
 * The levels here end in a four-byte maxHp, where those of the ranking have a two-byte mapLevel,
 * so one can't stand for the other.
 */
export const bossResult = push(0x7fb, 0x03, {
  mapId: u32,
  npcId: u16,
  name: str,
  ...ranks,
  rewardPoints: u32,
  payReason: u8,
  _levels: tail(
    1,
    { requiredDamage: u32, bracketMin: u16, bracketMax: u16, bossLevel: u16, maxHp: u32 },
    { requiredDamage: 0, bracketMin: 0, bracketMax: 0, bossLevel: 0, maxHp: 0 },
  ),
  _ruze: tail(1, { ruzePaid: u32 }, { ruzePaid: 0 }),
  _draw: tail(1, { wonDraw: bool, drawWinners: list(u8, str) }, { wonDraw: false, drawWinners: [] }),
});

/** Percents of normal. The scene is for those who hit the boss, which stands still for so long. */
export const bossRage = push(0x7fb, 0x04, {
  mapId: u32,
  objectIdx: u16,
  npcId: u16,
  name: str,
  speedPct: u16,
  attackPct: u16,
  _scene: tail(1, { scene: bool, sceneMs: u16 }, { scene: false, sceneMs: 0 }),
});
