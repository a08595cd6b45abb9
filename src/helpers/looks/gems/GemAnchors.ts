import { AVTBODYPART } from '#src/constants/avatar';
import type { CharPawn } from '#src/pawns/avatar/CharPawn';
import type { Pawn } from '#src/pawns/Pawn';

/** A point of a weapon, in parts of its bounding box from 0 to 1. */
export type GemPoint = readonly [x: number, y: number, z: number];

interface AnchorRow {
  slot: number;
  model: number;
  x: number;
  y: number;
  z: number;
}

const keyOf = (slot: number, model: number) => `${slot}:${model}`;
const isAvatar = (pawn: Pawn): pawn is CharPawn => 'gems' in pawn;

/** Where gems glow on the weapons that the staff has corrected: the client's copy of the server's table. */
export class _GemAnchors {
  /** Weapons and sub-weapons are numbered apart. */
  readonly SLOT_WEAPON = 0;
  readonly SLOT_SUBWPN = 1;
  readonly _rows = new Map<string, GemPoint>();

  /** Takes one of `AVTBODYPART`. */
  slotFor(part: number): number {
    return part === AVTBODYPART.SubWeapon ? this.SLOT_SUBWPN : this.SLOT_WEAPON;
  }

  get(slot: number, model: number): GemPoint | null {
    return this._rows.get(keyOf(slot, model)) ?? null;
  }

  count(): number {
    return this._rows.size;
  }

  /** Without a point the model goes back to its default. */
  apply(slot: number, model: number, point: GemPoint | null): void {
    if (point) this._rows.set(keyOf(slot, model), point);
    else this._rows.delete(keyOf(slot, model));
    this.#refreshAvatars((part, id) => this.slotFor(part) === slot && id === model);
  }

  /** The first page replaces the table, the others add to it. */
  applySync(first: boolean, rows: readonly AnchorRow[]): void {
    if (first) this._rows.clear();
    for (const { slot, model, x, y, z } of rows) this._rows.set(keyOf(slot, model), [x, y, z]);
    this.#refreshAvatars(() => true);
  }

  #refreshAvatars(hasChanged: (part: number, model: number) => boolean): void {
    for (const pawn of GZM.pawns.filter(isAvatar)) {
      const isTouched = pawn.gems.sockets.some(({ gem, part, worn }) => gem && worn && hasChanged(part, worn.id));
      if (isTouched) pawn._refreshWeaponGemEffect();
    }
  }
}

declare global {
  var GemAnchors: _GemAnchors;
}
globalThis.GemAnchors = new _GemAnchors();
