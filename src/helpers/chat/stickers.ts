/** Pictures over a character's head. A sticker travels as an ordinary say line, which the server passes on unread. */

export interface StickerItem {
  /** What travels, so it never changes: at most 24 of `a-z`, `0-9`, `_` and `-`. */
  id: string;
  name: string;
  /** Roughly square, about 512 pixels, on a clear ground. A sticker without its picture is left out of the menu. */
  file: string;
}

/** The drawings of these pictures are in `docs/stickers`. */
export const STICKER_DIR = '/public/stickers/';

export const STICKER_GROUPS: readonly { name: string; items: readonly StickerItem[] }[] = [
  {
    name: 'Friends',
    items: [
      { id: 'mayor', name: 'Mayor', file: 'mayor.png' },
      { id: 'fairy', name: 'Fairy', file: 'fairy.png' },
      { id: 'batling', name: 'Batling', file: 'batling.png' },
      { id: 'jelly', name: 'Jelly', file: 'jelly.png' },
      { id: 'bear', name: 'Bear', file: 'bear.png' },
      { id: 'slag', name: 'Slag', file: 'slag.png' },
    ],
  },
];

/** No key types it. */
export const STICKER_MARK = '\x1d';
export const STICKER_PREFIX = `${STICKER_MARK}STK`;
export const STICKER_COOLDOWN_MS = 2500;

const BY_ID = new Map(STICKER_GROUPS.flatMap(({ items }) => items.map((item) => [item.id, item])));

/** The only way by which a stranger's id leads to anything. */
export const stickerById = (id: string): StickerItem | null => BY_ID.get(id) ?? null;

export const stickerMessage = (id: string): string | null => (stickerById(id) ? STICKER_PREFIX + id : null);

/** The id that a say line carries; none for speech, and for a sticker that this client doesn't know. */
export function parseStickerMessage(text: string): string | null {
  return text.startsWith(STICKER_PREFIX) ? (stickerById(text.slice(STICKER_PREFIX.length))?.id ?? null) : null;
}
