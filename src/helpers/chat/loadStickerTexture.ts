import * as THREE from 'three';
import { loadPicture } from '../../loaders/textures/pagePictures';
import { STICKER_DIR, stickerById } from './stickers';

export interface StickerArt {
  /** Everybody's, for good. */
  texture: THREE.Texture;
  /** Width over height. */
  aspect?: number;
}

type Done = (art: StickerArt | null) => void;

/** A failure is kept too, so that not everybody who posts it asks for a missing picture; it may still come. */
const loaded = new Map<string, StickerArt | null>();
const waiting = new Map<string, Done[]>();

/** Answers once, and maybe within the call. */
export function loadStickerTexture(id: string, done: Done): void {
  const item = stickerById(id);
  if (!item || loaded.has(id)) done(loaded.get(id) ?? null);
  else if (waiting.has(id)) waiting.get(id)!.push(done);
  else {
    waiting.set(id, [done]);
    fetchPicture(id, STICKER_DIR + item.file);
  }
}

function fetchPicture(id: string, url: string): void {
  const arrived = () => {
    const texture = new THREE.Texture(picture);
    Object.assign(texture, { minFilter: THREE.LinearFilter, generateMipmaps: false, needsUpdate: true });
    finish(id, { texture, aspect: picture.width / Math.max(1, picture.height) });
  };
  const missed = () => {
    console.warn(`Sticker "${id}" has no artwork at ${url}`);
    finish(id, null);
  };
  const picture = loadPicture(url, { arrived, missed });
}

function finish(id: string, art: StickerArt | null): void {
  const callbacks = waiting.get(id) ?? [];
  loaded.set(id, art);
  waiting.delete(id);
  for (const done of callbacks) done(art);
}

declare global {
  var loadStickerTexture: (id: string, done: Done) => void;
}
globalThis.loadStickerTexture = loadStickerTexture;
