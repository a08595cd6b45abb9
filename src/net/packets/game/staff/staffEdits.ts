import { bool, f32, list, u8, u16 } from '#src/net/fields';
import { push, request } from '#src/net/PacketType';

// Places in this file are metres on the wire too, and angles are degrees.

/** A warp gate is named by its id, its map and where it stands, since several may share an id. */
const gate = { id: u16, map: u16, x: f32, y: f32 };
const gateMove = { ...gate, newX: f32, newY: f32 };

export const gateSetXY = request(0x7e7, 0x02, gateMove);
export const gateSetZ = request(0x7e7, 0x03, { ...gate, pinned: bool, z: f32 });
export const gateRequestSync = request(0x7e7, 0x05, {});

export const gateMoved = push(0x7e7, 0x01, gateMove);
/** Asks the client, which knows the ground: mode 0 for where the player stands, else the portal's height plus delta. */
export const gateHeightQuestion = push(0x7e7, 0x02, { ...gate, mode: u8, delta: f32 });
export const gateHeightSet = push(0x7e7, 0x03, { ...gate, pinned: bool, z: f32 });
export const gateEditMode = push(0x7e7, 0x04, { on: bool });
export const gateTable = push(0x7e7, 0x05, {
  rows: list(u16, { id: u16, srcmap: u16, x: f32, y: f32, hasZ: bool, z: f32 }),
});

/** Where a gem glows on a weapon's model, in fractions of its bounding box; slot 1 is for sub-weapons. */
const anchor = { slot: u8, model: u16, x: f32, y: f32, z: f32 };

export const gemAnchorSet = request(0x839, 0x01, anchor);
export const gemAnchorClear = request(0x839, 0x02, { slot: u8, model: u16 });
export const gemAnchorRequestSync = request(0x839, 0x03, {});

export const gemAnchorSaved = push(0x839, 0x01, { slot: u8, model: u16, has: bool, x: f32, y: f32, z: f32 });
export const gemEditMode = push(0x839, 0x02, { on: bool });
export const gemAnchorPage = push(0x839, 0x03, { first: bool, rows: list(u16, anchor) });

const npcPlace = { x: f32, y: f32, dir: f32 };

export const npcEditMove = request(0x83a, 0x01, { objectIdx: u16, ...npcPlace });
export const npcEditMode = push(0x83a, 0x01, { on: bool });
export const npcEditResult = push(0x83a, 0x02, { objectIdx: u16, ok: bool, ...npcPlace });

export const spectateOff = request(0x7db, 0x00, {});
export const spectateAt = request(0x7db, 0x01, { x: f32, y: f32 });
