import * as THREE from 'three';
import { ActorObject } from '#src/objects/ActorObject';
import { playerPawn } from '../props/extras';

/** Somebody who walks up and down between two places, and tells of the frames in which something happens. */
export class Walker {
  readonly pawn = playerPawn(2, { name: 'Walker', walking: true, moveSpeed: ActorObject.WALK_SPEED });
  readonly #way: THREE.Line3;
  readonly #tell: (code: number) => void;
  /** In lengths of the way. */
  #walked = 0;

  constructor(from: THREE.Vector3, to: THREE.Vector3, onEvent: (code: number, seconds: number) => void) {
    this.#way = new THREE.Line3(from, to);
    this.#tell = (code) => onEvent(code, this.pawn.activeMotions[0].currentTime);
    this.pawn.playRunMotion();
  }

  update(delta: number): void {
    const { start, end } = this.#way;
    this.#walked = (this.#walked + (delta * ActorObject.WALK_SPEED) / 100 / this.#way.distance()) % 2;
    this.#way.at(THREE.MathUtils.pingpong(this.#walked), this.pawn.rootObj.position);
    // People face -y.
    this.pawn.setDirection(Math.atan2(end.x - start.x, start.y - end.y) + (this.#walked > 1 ? Math.PI : 0));
    this.pawn.update(delta);
    // A motion loses its listeners whenever it is asked for again.
    const [walk] = this.pawn.activeMotions;
    walk?.removeEventListener('event', this.#tell);
    walk?.on('event', this.#tell);
  }

  release(): void {
    this.pawn.rootObj.removeFromParent();
    this.pawn.destroy();
  }
}
