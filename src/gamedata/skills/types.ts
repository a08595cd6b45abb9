import type { LearnedSkill } from '../../net/packets/game/character/character';

export type { LearnedSkill };

/** What a slot of the quick bar or the emote picker hands over; emotes have no slot of their own. */
export type UsedSkill = Pick<LearnedSkill, 'skillIdx'> & Partial<LearnedSkill>;

export interface CastOptions {
  /** The rotation casts, which decides anew at every turn; its presses are never kept. */
  autoCast?: boolean;
  /** When the key was pressed, if this is another try. */
  pressedAt?: number;
}
