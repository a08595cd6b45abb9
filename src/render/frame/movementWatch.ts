import * as THREE from 'three';

/** The longest step that the game takes in one frame, in seconds. */
export const MAX_FRAME_DELTA = 0.1;

const HITCH_REPORT_MS = 5000;
/** Metres in one frame: more than the fastest mount covers in the longest step. */
const JUMP_REPORT_DIST = 3;
const JUMP_REPORT_MS = 1000;

let hitches = 0;
let worstDelta = 0;
let hitchReportAt = 0;
let jumpReportAt = 0;
let lastPositionValid = false;
const lastPosition = new THREE.Vector3();

/** Reports frames that came late, and a player who jumps: both look alike to whoever plays. */
export function _watchMovement(rawDelta: number): void {
  const now = performance.now();
  if (rawDelta > MAX_FRAME_DELTA) {
    hitches++;
    worstDelta = Math.max(worstDelta, rawDelta);
  }
  if (hitches > 0 && now - hitchReportAt > HITCH_REPORT_MS) {
    reportHitches();
    hitchReportAt = now;
  }

  // On the way to another zone the player stands in none.
  if (!MC?.pawn || !MC.position || MC.world === null) {
    lastPositionValid = false;
    return;
  }
  const { x, y, z } = MC.position;
  if (lastPositionValid) {
    const moved = lastPosition.distanceTo(MC.position);
    if (moved > JUMP_REPORT_DIST && now - jumpReportAt > JUMP_REPORT_MS) {
      console.warn(
        `[position jump] ${moved.toFixed(2)}m in one frame (${Math.round(rawDelta * 1000)}ms, ` +
          `dz ${(z - lastPosition.z).toFixed(2)}) -- ${placeText(lastPosition)} -> ${placeText(MC.position)}`,
      );
      jumpReportAt = now;
    }
  }
  lastPosition.set(x, y, z);
  lastPositionValid = true;
}

function reportHitches(): void {
  const lurch = MAX_FRAME_DELTA * (MC?.moveSpeed ?? 0) * 0.01;
  console.warn(
    `[frame hitch] ${hitches} frame(s) over ${MAX_FRAME_DELTA * 1000}ms in the last ${HITCH_REPORT_MS / 1000}s, ` +
      `worst ${Math.round(worstDelta * 1000)}ms. Each one steps the character up to ${lurch.toFixed(2)}m ` +
      'in a single drawn frame.',
  );
  hitches = 0;
  worstDelta = 0;
}

function placeText({ x, y, z }: { x: number; y: number; z: number }): string {
  return `${x.toFixed(1)},${y.toFixed(1)},${z.toFixed(1)}`;
}
