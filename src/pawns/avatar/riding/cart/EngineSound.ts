/*
 * Keeps at most one loop attached to the vehicle and swaps it as the vehicle sets off or stops.
 * Each change of state ends in #update, which works out the row wanted now and touches the sound
 * only if that differs from the current one. Until the sound table has come the wanted row is 0,
 * which is silence.
 */
import type { Object3D } from 'three';
import { CartData } from '#src/gamedata/pets/CartData';
import { SOUND_FILE } from '#src/loaders/columns';
import { CART_SOUND_IDLE, CART_SOUND_MOVE } from './const';

/** The loop of one vehicle, standing or rolling. One whose parts name no sound is silent. */
export class EngineSound {
  readonly #source: Object3D;
  #rows: { idle: number; move: number } | null = null;
  #isMoving = false;
  #isOver = false;
  #row = 0;
  #loop: { stop(): void } | null = null;

  constructor(source: Object3D, parts: readonly number[]) {
    this.#source = source;
    const { idle, move } = CartData.soundRows(parts);
    if (idle.length + move.length === 0) return;
    GDM.get('file_sound', (sounds) => {
      const isPlayable = (row: number) => row < sounds.rowCount && sounds.item(row, SOUND_FILE.PATH);
      this.#rows = { idle: idle.find(isPlayable) ?? CART_SOUND_IDLE, move: move.find(isPlayable) ?? CART_SOUND_MOVE };
      this.#update();
    });
  }

  setMoving(isMoving: boolean): void {
    this.#isMoving = isMoving;
    this.#update();
  }

  stop(): void {
    // Stays set, so a table that lands later can't start the loop again.
    this.#isOver = true;
    this.#update();
  }

  #update(): void {
    const row = this.#isOver ? 0 : (this.#rows?.[this.#isMoving ? 'move' : 'idle'] ?? 0);
    if (row === this.#row) return;
    this.#row = row;
    this.#loop?.stop();
    this.#loop = row ? SoundManager.attachLoopIdx(this.#source, row) : null;
  }
}
