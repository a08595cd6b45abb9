/*
 * Walks up to NPCs with a stubbed ui and compares what is shown, said and sent. A single service
 * runs at once, so its row expects the effect of the action; several services give their labels
 * joined by commas.
 */
import { expect, test, vi } from 'vitest';
import { tableOf, withScripts } from '#src/events/testing/withScripts';
import type { MenuAction } from '#src/gui/dialogs/quests/NpcMenuDialog';
import { NpcObject } from '#src/objects/NpcObject';
import { interactNpc } from './npcMenu';

test.each([
  [1001, 1, ['talk A.CON']],
  [1001, 2, ['This NPC has nothing to say right now.']],
  [1001, 3, []],
  [1001, 0, ['This NPC has nothing to offer right now.']],
  [4008, 1, ['This NPC has nothing to offer right now.']],
  [1078, 1, ["Talk, Choose Daro's Fate"]],
  [1078, 0, ['chooseFate 9']],
  [1030, 0, ['Buff Me, Storage']],
  [4012, 1, ["Travel to Adventurer's Plains?", 'until the player leaves', 'warpGate 173']],
])('NPC %i with talk %i leads to %j', (charIdx, eventIdx, outcome) => {
  // Three rows, with the path in the fourth column: talk 1 has a conversation, talk 2 an empty
  // path, and talk 3 lies past the end, which leaves the player without a message.
  const list_event = tableOf(['', 'A.CON', ''].map((path) => ['', '', '', path]));
  const { said, sent } = withScripts([], [], { list_event });
  vi.spyOn(NpcConversation, 'begin').mockImplementation((_, path) => void said.push(`talk ${path}`));
  vi.stubGlobal('ui', {
    setServiceNpc() {},
    npcMenuDialog: (_: string, entries: MenuAction[]) => said.push(entries.map(({ label }) => label).join(', ')),
    messageBox(question: string) {
      said.push(question);
      return {
        atEnd() {},
        stayNearServiceNpc: () => said.push('until the player leaves'),
        on(answer: string, run: () => void) {
          if (answer === 'travel') run();
          return this;
        },
      };
    },
  });
  interactNpc(Object.assign(new NpcObject(), { charIdx, eventIdx, serverObjectIdx: 9 }));
  // Requests are listed after the messages whatever their real order: the warp of NPC 4012 goes
  // out before its dialog is told to stay near.
  expect([...said, ...sent.map((request) => request.join(' '))]).toEqual(outcome);
});
