/** Pictures that come with the page. One that doesn't come is asked for again, like the game's data. */
import * as THREE from 'three';
import { insist, type Wish } from '../transfer/insist';

/** Answers the picture at once; it is complete, with a height, once it has arrived. */
export function loadPicture(url: string, wish?: Partial<Wish<void>>): HTMLImageElement {
  const picture = new Image();
  insist<void>({ arrived() {}, ...wish }, (done, failed) => {
    picture.onload = () => done();
    picture.onerror = () => failed(0);
    picture.src = url;
  });
  return picture;
}

/** Answers the texture at once; it is filled when the picture has arrived. */
export function loadPageTexture(url: string): THREE.Texture {
  const tries: THREE.Texture[] = [];
  const arrived = ({ image }: THREE.Texture) => Object.assign(tries[0], { image, needsUpdate: true });
  insist({ arrived }, (done, failed) => {
    tries.push(new THREE.TextureLoader().load(url, done, undefined, () => failed(0)));
  });
  return tries[0];
}
