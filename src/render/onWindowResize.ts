export function onWindowResize(): void {
  camera.aspect = innerWidth / innerHeight;
  camera.updateProjectionMatrix();
  spriteCam.left = -innerWidth / 2;
  spriteCam.right = innerWidth / 2;
  spriteCam.top = innerHeight / 2;
  spriteCam.bottom = -innerHeight / 2;
  spriteCam.updateProjectionMatrix();
  renderer.setSize(innerWidth, innerHeight);
}

addEventListener('resize', onWindowResize);
