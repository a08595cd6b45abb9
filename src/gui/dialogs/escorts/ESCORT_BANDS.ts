import type { Bands } from '../events/placeBanner';

/** Upright, under the tiles and beside the bubbles of quests and party. */
export const ESCORT_BANDS: Bands = { landscape: [8, 174], portrait: [64, 282], top: 52 };
