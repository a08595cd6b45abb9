/*
 * Throws a RangeError at the first gap in the tables behind an inhabitant, tested in the order
 * row, body, talk.
 */
import { EVENT_TABLE, NPC_DATA } from '#src/loaders/columns';
import { CONVERSATIONS, LIST_EVENT } from '../../stories/talks';
import { LIST_NPC, NPC_LOOKS } from '../npcs/npcs';

/** Without one of these somebody would stand there unseen, or mute, and nothing would say why. */
export function checkInhabitant({ npcNo, talk = 0 }: { npcNo: number; talk?: number }): void {
  const lacks = (what: string) => new RangeError(`NPC ${npcNo} lives in a zone, but has no ${what}.`);
  if (!LIST_NPC[npcNo]?.[NPC_DATA.NAME]) throw lacks('row: add one in sampleworld/tables/npcs/npcs.ts');
  if (!NPC_LOOKS.characters[npcNo]) throw lacks('body: add it to FOLDERS in sampleworld/tables/npcs/npcs.ts');
  const said = LIST_EVENT[talk]?.[EVENT_TABLE.NAME];
  // Talk 0 skips this test. A number without a row leaves `said` undefined, which matches no named
  // conversation, so it throws as well.
  if (talk && !CONVERSATIONS.some(({ name }) => name === said)) {
    throw lacks(`talk ${talk}: add it to EVENTS in sampleworld/stories/talks.ts, and its words to SMALL_TALK`);
  }
}
