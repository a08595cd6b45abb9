import * as THREE from 'three';
import { SND } from '../../audio/SND';
import { canBeFollowed } from '../../gamedata/arena/throneMatch';

/** Metres over the feet, as over the player's own. */
const FOLLOW_HEIGHT = 1.6;

/** Watching a match for the throne: the usual camera follows a fighter, and the player's own figure is hidden. */
class _KotdWatch {
  readonly _point = new THREE.Vector3();
  _avatarHidden = false;

  isActive(): boolean {
    return KingOfTheDragon.watchingOnArena() && Boolean(MC);
  }

  /** Where the camera's anchor belongs; nowhere while the fighter is out of sight, and the camera holds still. */
  followPoint(): THREE.Vector3 | null {
    const entry = this.isActive() ? KingOfTheDragon.followed() : null;
    const feet = entry && GZM.findByServerObjectIdx(entry.objectIdx)?.position;
    return feet ? this._point.set(feet.x, feet.y, feet.z + FOLLOW_HEIGHT) : null;
  }

  /** Answers whether the player watches. The figure is hidden in each frame, as it may have been built anew. */
  update(): boolean {
    const isWatching = this.isActive();
    if (isWatching && FreeCam.isCamera()) FreeCam.exit();
    const figure = MC?.pawn?.rootObj;
    if (figure && (isWatching || this._avatarHidden)) {
      figure.visible = !isWatching;
      this._avatarHidden = isWatching;
    }
    return isWatching;
  }

  /** By the place in the roster. */
  follow(index: number): void {
    if (!canBeFollowed(KingOfTheDragon.match?.roster[index]) || !KingOfTheDragon.setFollow(index)) return;
    netGame?.kotdWatchFollow(index);
    ui.playSound(SND.BUTTON_CLICK);
  }

  /** To the next fighter who is still in the match, or the one before. */
  step(direction: 1 | -1): void {
    const roster = KingOfTheDragon.match?.roster ?? [];
    const from = Math.max(0, KingOfTheDragon.followIndex());
    const inTurn = roster.map((_, i) => THREE.MathUtils.euclideanModulo(from + direction * (i + 1), roster.length));
    const next = inTurn.find((index) => canBeFollowed(roster[index]));
    if (next !== undefined) this.follow(next);
  }

  stop(): void {
    if (KingOfTheDragon.isWatching()) netGame?.kotdWatchStop();
  }
}

declare global {
  var KotdWatch: _KotdWatch;
}
globalThis.KotdWatch = new _KotdWatch();
