import * as THREE from 'three';

/** A picture of fixed size in window pixels, drawn over the frame where its own place in the world is seen. */
export interface ScreenSprite extends THREE.Object3D {
  readonly type: 'OrthoSprite';
  /** In window pixels: to the right, and down. */
  readonly offset: THREE.Vector2;
  readonly renderSprite: THREE.Sprite;
  isNamePlate?: boolean;
  /** The game object that the plate names. */
  plateOwner?: { type: string; selected: boolean };
  /** Drawn in the "target" mode too: names of friendly NPCs and of things on the ground, quest markers. */
  alwaysShowPlate?: boolean;
}

/** While the free camera hides the interface. */
const PLATES_HIDDEN = 'hidden';

type PlateMode = ReturnType<typeof Settings.get<'nameplateMode'>> | typeof PLATES_HIDDEN;

/** Nobody's name is hidden by the spear in their own hand; metres. */
const OWN_REACH = 1;

const place = new THREE.Vector3();

/** Draws name plates, damage numbers and the quest trail's label over the world. */
export function _renderSprites(): void {
  // The sprites are swapped every frame; `add` and `remove` would tell each of them about it.
  spriteScene.children.length = 0;
  const mode = FreeCam.platesHidden() ? PLATES_HIDDEN : Settings.get('nameplateMode');
  if (GZM.inScene) for (const { rootObj } of GZM.pawns) collectTree(rootObj, mode);
  for (const sprite of DamageRender.sprites) if (sprite.visible) _collectSprite(sprite, mode);
  for (const sprite of QuestTrail.sprites) if (sprite.visible) _collectSprite(sprite, mode);
  renderer.render(spriteScene, spriteCam);
}

function collectTree(node: THREE.Object3D, mode: PlateMode): void {
  // Bones are most of a figure's nodes, and no such sprite hangs on one.
  if (!node.visible || node.type === 'Bone') return;
  if (node.type === 'OrthoSprite') _collectSprite(node as ScreenSprite, mode);
  const { children } = node;
  for (let i = 0; i < children.length; i++) collectTree(children[i], mode);
}

function _collectSprite(sprite: ScreenSprite, mode: PlateMode): void {
  if (sprite.isNamePlate && !_plateVisible(sprite, mode)) return;
  const { offset, renderSprite } = sprite;
  place.setFromMatrixPosition(sprite.matrixWorld).applyMatrix4(camera.matrixWorldInverse);
  const distance = -place.z;
  place.applyMatrix4(camera.projectionMatrix);
  // The depth comes along, so that hills and houses hide what stands behind them.
  if (distance > 2 * OWN_REACH) place.z = depthAt(distance - OWN_REACH);
  place.unproject(spriteCam);
  place.x = Math.round(place.x) + offset.x;
  place.y = Math.round(place.y) - offset.y;
  renderSprite.position.copy(place);
  renderSprite.scale.copy(sprite.scale);
  spriteScene.children.push(renderSprite);
}

/** What the game's camera makes of a distance, from -1 at its near plane to 1. */
function depthAt(distance: number): number {
  const { elements } = camera.projectionMatrix;
  return elements[14] / distance - elements[10];
}

function _plateVisible({ plateOwner, alwaysShowPlate }: ScreenSprite, mode: PlateMode): boolean {
  if (mode === PLATES_HIDDEN) return false;
  if (plateOwner instanceof CharObject) return true;
  if (mode === 'off') return false;
  if (mode === 'all' || alwaysShowPlate || !plateOwner) return true;
  return plateOwner.type === 'local' || plateOwner.selected;
}
