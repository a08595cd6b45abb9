import { type Bands, LOW_BANDS } from '../events/placeBanner';

/** The party's cards, while they are open on an upright phone. */
const OPEN_ROSTER = '.party-overlay-open .dialog.party';

/** Upright, under the tiles and beside the bubbles of quests and party. */
export const ESCORT_BANDS: Bands = { ...LOW_BANDS, portrait: [64, 282], under: [OPEN_ROSTER] };
