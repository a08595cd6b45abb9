import type * as THREE from 'three';
import { siteUrl } from '../../util/siteUrl';
import { fetchSitePicture, showPicture } from './sitePictures';

const CANVAS_TEX_RE = /CH_CLANPHOTO\.DDS$/i;
/** For how long, and how often, the frame is looked for once the photo is there. */
const WAIT_MS = 60_000;
const POLL_MS = 500;
const SIZE = 512;

type Picture = THREE.Texture & { path?: string };

/** The picture in a clan's house. The zone server says whose house it is, and the website has the photo. */
export class _ClanPhoto {
  readonly MAP_ID = 40;
  /** 0 for nobody. */
  _owner = 0;
  /** Counts the announcements; what comes for an earlier one is dropped. */
  #token = 0;

  baseUrl(): string {
    return siteUrl('');
  }

  async setOwner(clanId: number): Promise<void> {
    this._owner = clanId >>> 0;
    const token = ++this.#token;
    if (this._owner === 0) return;
    const photo = await fetchSitePicture(`/clan-photo/${this._owner}`, SIZE, SIZE);
    if (photo) this._apply(photo, token, Date.now());
  }

  /** The owner may be told before the house is entered, and the frame may come later than that. */
  _apply(photo: Picture, token: number, startedAt: number): void {
    if (token !== this.#token) return;
    const canvases = this.#findCanvases();
    for (const canvas of canvases) {
      // By it the canvas is found again, should another owner be told.
      photo.path = (canvas.map as Picture).path;
      showPicture(canvas, photo);
      canvas.addEventListener('dispose', () => photo.dispose());
    }
    if (canvases.size > 0 || Date.now() - startedAt >= WAIT_MS) return;
    setTimeout(() => this._apply(photo, token, startedAt), POLL_MS);
  }

  #findCanvases(): Set<THREE.MeshLambertMaterial> {
    const canvases = new Set<THREE.MeshLambertMaterial>();
    if (GZM.map?.mapIdx !== this.MAP_ID) return canvases;
    GZM.map.rootObj.traverse((node) => {
      const { material } = node as Partial<THREE.Mesh<THREE.BufferGeometry, THREE.MeshLambertMaterial>>;
      if (material && CANVAS_TEX_RE.test((material.map as Picture | null)?.path ?? '')) canvases.add(material);
    });
    return canvases;
  }
}

declare global {
  var ClanPhoto: _ClanPhoto;
}
globalThis.ClanPhoto = new _ClanPhoto();
