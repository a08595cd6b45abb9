import type { MyCharacter } from '../objects/MyCharacter';
import { distanceBetween } from '../util/distanceBetween';
import type { MapManager } from './MapManager';
import type { GroundPoint } from './types';

/** Farther below the topmost surface than this, a player may be trapped; who gets this far from there isn't. Metres. */
const FLOOR_STUCK_GAP = 3;
const FLOOR_STUCK_ROAM = 12;
/** How long that must last, and how lately a walk must have failed. */
const FLOOR_STUCK_HOLD_MS = 6000;
const FLOOR_STUCK_CHECK_MS = 500;
/** One or two blocked walks are an ordinary bump. */
const FLOOR_STUCK_MIN_BLOCKS = 3;
const STUCK_HINT_COOLDOWN_MS = 60_000;
/** A safe spot that is older gives way to a lower one. */
const SAFE_POS_MAX_AGE_MS = 30_000;

/**
 * Remembers the solid ground that the player stood on, and offers the way back to one who seems trapped below the floor.
 * It never moves anybody unasked: from above, the roof of a pit looks like any arch or treetop.
 */
export class FloorWatch {
  /** The highest spot of late, for the latest would be the floor of the pit. */
  _lastSafeGroundPos: { x: number; y: number; z: number; at: number } | null = null;
  /** Since when, and from where, the player may be trapped. */
  _floorStuckSince: number | null = null;
  _floorStuckFrom: GroundPoint = { x: 0, y: 0 };
  _floorStuckCheckAt = Number.NEGATIVE_INFINITY;
  _stuckHintAt = Number.NEGATIVE_INFINITY;
  readonly #map: Pick<MapManager, 'mapIdx' | 'findHighPoint' | '_chunkLoadedAt'>;

  constructor(map: Pick<MapManager, 'mapIdx' | 'findHighPoint' | '_chunkLoadedAt'>) {
    this.#map = map;
  }

  /** `now` is the page's time in milliseconds. */
  check(now: number): void {
    const player = livingPlayer();
    // On the way from one zone to the next, the player's place means nothing here.
    if (!player || player.world !== this.#map || player._needsGroundZ) {
      this._floorStuckSince = null;
      return;
    }
    if (now - this._floorStuckCheckAt < FLOOR_STUCK_CHECK_MS) return;
    this._floorStuckCheckAt = now;

    const { x, y, z } = player.position;
    const top = this.#map._chunkLoadedAt(x, y) ? this.#map.findHighPoint(x, y) : undefined;
    const safe = this._lastSafeGroundPos;
    const from = this._floorStuckFrom;
    if (top === undefined) this._floorStuckSince = null;
    else if (top - z <= FLOOR_STUCK_GAP) {
      if (!safe || z > safe.z || now - safe.at > SAFE_POS_MAX_AGE_MS) this._lastSafeGroundPos = { x, y, z, at: now };
      this._floorStuckSince = null;
    } else if (this._floorStuckSince === null || distanceBetween(player.position, from) > FLOOR_STUCK_ROAM) {
      this._floorStuckSince = now;
      this._floorStuckFrom = { x, y };
    } else if (safe && now - this._floorStuckSince >= FLOOR_STUCK_HOLD_MS && failsToGetOut(player, now)) {
      this.#hint(player, top, now);
    }
  }

  /** Answers whether the player was moved. */
  recall(): boolean {
    const player = livingPlayer();
    const safe = this._lastSafeGroundPos;
    if (!player || !safe) return false;
    console.warn('[unstuck]', 'from', player.position.toArray(), 'in zone', this.#map.mapIdx, 'to', safe);
    player._stop();
    player.setPosition(safe.x, safe.y, safe.z);
    netGame?.stopChar(safe.x, safe.y);
    this._floorStuckSince = null;
    return true;
  }

  #hint({ position }: MyCharacter, top: number, now: number): void {
    if (now - this._stuckHintAt < STUCK_HINT_COOLDOWN_MS) return;
    this._stuckHintAt = now;
    const facts = { at: position.toArray(), top, zone: this.#map.mapIdx, safe: this._lastSafeGroundPos };
    console.warn('[floor stuck]', `${(top - position.z).toFixed(2)} m below the floor`, facts);
    GCM.notice('If you are stuck and cannot walk out, type /unstuck to return to the last solid ground you stood on.');
  }
}

const livingPlayer = (): MyCharacter | null => (MC?.pawn && !MC.isDead ? MC : null);

function failsToGetOut({ lastMoveBlockedAt, moveBlockedRun }: MyCharacter, now: number): boolean {
  const isRecent = lastMoveBlockedAt !== undefined && now - lastMoveBlockedAt <= FLOOR_STUCK_HOLD_MS;
  return isRecent && moveBlockedRun >= FLOOR_STUCK_MIN_BLOCKS;
}
