import { rayThrough } from '#src/controls/rayThrough';
import type { MapSurfaces } from '#src/maps/MapSurfaces';
import type { CharacterRecord } from '#src/net/packets/world/characters';
import type { ScreenPoint } from '#src/types/ScreenPoint';
import { charSelectFov } from './charSelectFov';
import { Sitter } from './Sitter';
import { seatOf } from './seats';

/** Metres by which a press may miss a body. */
const PICK_DISTANCE = 1;
/** Degrees; a smaller change isn't worth a new projection. */
const FOV_THRESHOLD = 0.05;

/** The account's characters on their stools in the title's zone, and the camera's lens while it rests before them. */
export class CharacterRoom {
  /** In the order of the list. */
  readonly sitters: readonly Sitter[];
  /** The field of view with which the camera came to rest; none while it flies. */
  _restFov: number | null = null;
  readonly #map: MapSurfaces;

  constructor(characters: readonly CharacterRecord[], map: MapSurfaces) {
    this.#map = map;
    this.sitters = characters.map((character, index) => new Sitter(character, seatOf(index)));
  }

  /** That one stands up, and whoever stood sits down. */
  _setSelectedChar(index: number): void {
    const chosen = this.sitters[index];
    if (chosen?.isStanding) return;
    this.sitters.find(({ isStanding }) => isStanding)?.sitDown();
    chosen?.standUp(this.#map);
  }

  /** The index of the character at a pixel of the page, or -1. */
  _pickChar(point: ScreenPoint): number {
    const { ray } = rayThrough(point);
    const distances = this.sitters.map((sitter) => sitter.distanceTo(ray));
    const nearest = Math.min(...distances);
    return nearest < PICK_DISTANCE ? distances.indexOf(nearest) : -1;
  }

  showSitters(visible: boolean): void {
    for (const { pawn } of this.sitters) pawn.rootObj.visible = visible;
  }

  update(delta: number): void {
    for (const sitter of this.sitters) sitter.update(delta);
    if (this._restFov === null) return;
    const fov = charSelectFov(this._restFov);
    if (Math.abs(fov - camera.fov) <= FOV_THRESHOLD) return;
    camera.fov = fov;
    camera.updateProjectionMatrix();
  }

  destroy(): void {
    for (const sitter of this.sitters) sitter.destroy();
  }
}
