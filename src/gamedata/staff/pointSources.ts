import { codesOf, labelsOf } from './codeTable';

/** What moves Reward Points. Servers store the codes as bare numbers: none is ever given another meaning. */
const SOURCES = {
  UNKNOWN: [0, 'UNTAGGED'],
  LEGACY: [1, 'Opening balance'],
  ACHIEVEMENT: [10, 'Achievement'],
  BOSSHUNT: [11, 'Boss Hunt'],
  BOSSHUNT_COMP: [12, 'Boss Hunt (crash payout)'],
  TUGOFWAR: [13, 'Tug-of-War'],
  SEASON: [14, 'Season prize'],
  COMPENSATION: [15, 'Beta compensation'],
  MALL_REFUND: [16, 'Item Mall refund'],
  LUCKYSPIN: [18, 'Lucky Spin'],
  DRAGONEGG: [20, 'Dragon Egg Escort'],
  INVITE: [21, 'Invite reward'],
  MALL_GEM_SELL: [22, 'Gem Buyer'],
  LMS: [23, 'Last Man Standing'],
  COIN: [24, 'Zarvotorv Coin'],
  MALL_BUY: [30, 'Item Mall purchase'],
  SLOTMACHINE: [31, 'Slot Machine spin'],
  PET_SHOP: [32, 'Pet Shop'],
} as const;

export const SOURCE = codesOf(SOURCES);
export const SOURCE_LABELS = labelsOf(SOURCES);
