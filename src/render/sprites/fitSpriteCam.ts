/** Its whole numbers are the edges of pixels, also in a window of odd size: pictures drawn there stay sharp. */
export function fitSpriteCam(): void {
  spriteCam.left = -Math.floor(innerWidth / 2);
  spriteCam.right = Math.ceil(innerWidth / 2);
  spriteCam.top = Math.ceil(innerHeight / 2);
  spriteCam.bottom = -Math.floor(innerHeight / 2);
  spriteCam.updateProjectionMatrix();
}
