import { CameraScene } from '../../helpers/views/CameraScene';

/** An event's scene has the camera. */
export function isInCameraScene(): boolean {
  return CameraScene.current !== null;
}

/** The player only looks on, at a scene or a match: presses on the world mean nothing. */
export function isOnlooker(): boolean {
  return isInCameraScene() || KotdWatch.isActive();
}
