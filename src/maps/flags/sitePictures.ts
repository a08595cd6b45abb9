import * as THREE from 'three';
import { siteUrl } from '../../util/siteUrl';

/** What the website has at a path, read in one's own way. Nothing, whatever goes wrong: the land has pictures of its own. */
export async function askSite<T>(path: string, read: (response: Response) => Promise<T>): Promise<T | undefined> {
  try {
    // Asked anew each time: a clan may have changed its picture since the last visit.
    const response = await fetch(siteUrl(path), { credentials: 'omit', cache: 'no-cache' });
    return response.status === 200 ? await read(response) : undefined;
  } catch {
    return undefined;
  }
}

/** A picture of any size, stretched to one that has mipmaps everywhere; its first row is at v = 0, as in the land's own. */
export function fetchSitePicture(path: string, width: number, height: number): Promise<THREE.Texture | undefined> {
  return askSite(path, async (response) => {
    const picture = await createImageBitmap(await response.blob());
    const canvas = Object.assign(document.createElement('canvas'), { width, height });
    canvas.getContext('2d')!.drawImage(picture, 0, 0, width, height);
    picture.close();
    return Object.assign(new THREE.CanvasTexture(canvas), { flipY: false });
  });
}

export function showPicture(material: THREE.MeshLambertMaterial, picture: THREE.Texture): void {
  material.map = picture;
  material.needsUpdate = true;
  renderer.invalidateBundles?.();
}
