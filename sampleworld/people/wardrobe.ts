import type { BodyLook } from './body';
import type { FeetLook } from './feet';
import type { HandsLook } from './hands';

/** What avatars wear, by the numbers of the items; 0 is what is left when nothing is worn. */
export const BODIES: readonly BodyLook[] = [
  { shirt: 'sand', trousers: 'hide', belt: 'ash', buckle: 'ash', hem: 0.1 },
  // Linen Shirt
  { shirt: 'linen', trousers: 'moss', belt: 'saddle', buckle: 'bronze', hem: 0.17, slit: 0.08, collar: 'snow' },
  // Fisher's Jerkin
  {
    shirt: 'linen',
    vest: 'saddle',
    trousers: 'lake',
    belt: 'hide',
    buckle: 'iron',
    hem: 0.14,
    slit: 0.1,
    trim: 'hide',
    strap: 'hide',
    pouch: 'sand',
  },
  // Warden's Coat
  {
    shirt: 'lake',
    vest: 'lake',
    trousers: 'night',
    belt: 'saddle',
    buckle: 'gold',
    hem: 0.44,
    slit: 0.16,
    collar: 'night',
    trim: 'gold',
    plates: 'steel',
    pouch: 'hide',
  },
];

export const HANDS: readonly HandsLook[] = [
  { sleeve: 'skin', hand: 'skin' },
  // Rope Gloves
  { sleeve: 'skin', hand: 'ash', cuff: 'sand' },
  // Warden's Gauntlets
  { sleeve: 'lake', hand: 'hide', cuff: 'steel' },
];

export const FEET: readonly (FeetLook | 'bare')[] = [
  'bare',
  // Wading Boots
  { boot: 'saddle', sole: 'ink', cuff: 'sand', height: 0.35 },
  // Warden's Boots
  { boot: 'night', sole: 'ink', cuff: 'steel', height: 0.39 },
];
