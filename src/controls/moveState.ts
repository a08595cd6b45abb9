/** Which ways the player holds down, each 0 or 1. */
export interface MoveState {
  up: number;
  down: number;
  left: number;
  right: number;
  forward: number;
  back: number;
}

export function newMoveState(): MoveState {
  return { up: 0, down: 0, left: 0, right: 0, forward: 0, back: 0 };
}

/** W, S, A, D, R and F by their key codes. */
export const MOVEMENT_KEYS: Readonly<Record<number, keyof MoveState>> = {
  87: 'forward',
  83: 'back',
  65: 'left',
  68: 'right',
  82: 'up',
  70: 'down',
};
