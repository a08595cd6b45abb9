import * as THREE from 'three';
import { AVTBODYPART } from '#src/constants/avatar';
import { rayThrough } from '#src/controls/rayThrough';
import type { CharacterCreateDialog } from '#src/gui/dialogs/login/CharacterCreateDialog';
import { loadPageTexture } from '#src/loaders/textures/pagePictures';
import { CharPawn } from '#src/pawns/avatar/CharPawn';

const FRAME_PICTURE = '/public/ui/portrait-frame.svg';

/** Metres from the camera. */
const PAWN_DISTANCE = 2.4;
const FRAME_DISTANCE = PAWN_DISTANCE + 0.5;
const AVATAR_HEIGHT = 1.55;
/** Shares of the opening: what that height fills, and where the feet stand. */
const FILL = 0.72;
const FEET = { across: 0.5, down: 0.93 };
/** Pixels; a smaller opening isn't laid out yet. */
const LEAST_OPENING = 4;

let frame: THREE.Mesh | undefined;

/** The character that is being made, as the window's choices dress it: it steps out of a picture in the window's opening. */
export class CreatePreview {
  readonly pawn = new CharPawn();
  readonly backdrop = (frame ??= makeFrame());
  readonly opening: HTMLElement;

  constructor(form: CharacterCreateDialog) {
    const { pawn } = this;
    this.opening = form.portraitOpening;
    // A new body comes without a motion, and in what the old one wore.
    const setGender = (gender: number) => pawn.setGender(gender, () => pawn.playIdleMotion());
    const setFace = (face: number) => pawn.setModelPart(AVTBODYPART.Face, face);
    const setHair = (style: number) => pawn.setModelPart(AVTBODYPART.Hair, style);
    form.on('change_gender', setGender);
    form.on('change_face', setFace);
    form.on('change_hair_style', setHair);

    const { gender, face, hairStyle } = form.chosen;
    setGender(gender);
    for (let slot: number = AVTBODYPART.Cap; slot < AVTBODYPART.Max; slot++) pawn.setModelPart(slot, 0);
    setFace(face);
    setHair(hairStyle);
    scene.add(pawn.rootObj, this.backdrop);
  }

  /** Once the camera is settled for this frame. */
  update(delta: number): void {
    this.pawn.update(delta);
    const { left, top, width, height } = this.opening.getBoundingClientRect();
    if (width < LEAST_OPENING || height < LEAST_OPENING) return;

    const body = this.pawn.rootObj;
    const toFeet = rayThrough({ clientX: left + width * FEET.across, clientY: top + height * FEET.down }).ray;
    toFeet.at(PAWN_DISTANCE, body.position);
    body.scale.setScalar((height * FILL * metresPerPixel(PAWN_DISTANCE)) / AVATAR_HEIGHT);
    this.pawn.direction = body.rotation.z = Math.atan2(-toFeet.direction.y, -toFeet.direction.x) + Math.PI / 2;

    // Measured along the view, not along the ray: beside the screen's middle it would be too large for the opening.
    const toMiddle = rayThrough({ clientX: left + width / 2, clientY: top + height / 2 }).ray;
    const depth = FRAME_DISTANCE * toMiddle.direction.dot(camera.getWorldDirection(this.backdrop.position));
    toMiddle.at(FRAME_DISTANCE, this.backdrop.position);
    this.backdrop.scale.set(width * metresPerPixel(depth), height * metresPerPixel(depth), 1);
    camera.getWorldQuaternion(this.backdrop.quaternion);
  }

  destroy(): void {
    scene.remove(this.pawn.rootObj, this.backdrop);
    this.pawn.destroy();
  }
}

function metresPerPixel(depth: number): number {
  return (2 * depth * Math.tan(THREE.MathUtils.degToRad(camera.fov / 2))) / innerHeight;
}

function makeFrame(): THREE.Mesh {
  const map = loadPageTexture(FRAME_PICTURE);
  const material = new THREE.MeshBasicMaterial({ map, transparent: true, depthWrite: false, fog: false });
  return new THREE.Mesh(new THREE.PlaneGeometry(1, 1), material);
}
