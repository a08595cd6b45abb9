import { type Bands, LOW_BANDS } from '../events/placeBanner';

/** Upright, under the tiles and beside the bubbles of quests and party. */
export const ESCORT_BANDS: Bands = { ...LOW_BANDS, portrait: [64, 282] };
