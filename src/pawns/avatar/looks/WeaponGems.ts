/*
 * Holds a gem socket for each hand, and passes refreshes, frames and the end on to both. `set`
 * refreshes as soon as either gem differs. `followWardrobe` answers to changed gear, and refreshes
 * both sockets if one of them is stale.
 */
import { AVTBODYPART, DummyIndex } from '#src/constants/avatar';
import type { CharPawn } from '../CharPawn';
import { GemSocket } from './GemSocket';

/** The gems of both hands. */
export class WeaponGems {
  /** The weapon's, then the sub-weapon's. */
  readonly sockets: readonly [GemSocket, GemSocket];

  constructor(pawn: CharPawn) {
    this.sockets = [
      new GemSocket(pawn, AVTBODYPART.Weapon, DummyIndex.RightHand),
      new GemSocket(pawn, AVTBODYPART.SubWeapon, DummyIndex.LeftHand),
    ];
  }

  /** Takes one of `AVTBODYPART`. */
  socketOf(part: number): GemSocket {
    return this.sockets[part === AVTBODYPART.SubWeapon ? 1 : 0];
  }

  /**
   * The same pair again does nothing, so a glow that is up or still loading isn't started anew.
   */
  set(weaponGem: number, subWeaponGem: number): void {
    const [weapon, subWeapon] = this.sockets;
    if (weapon.gem === weaponGem && subWeapon.gem === subWeaponGem) return;
    weapon.gem = weaponGem;
    subWeapon.gem = subWeaponGem;
    this.refresh();
  }

  refresh(): void {
    for (const socket of this.sockets) socket.refresh();
  }

  followWardrobe(): void {
    if (this.sockets.some((socket) => socket.isStale)) this.refresh();
  }

  update(delta: number): void {
    for (const socket of this.sockets) socket.update(delta);
  }

  destroy(): void {
    for (const socket of this.sockets) socket.destroy();
  }
}
