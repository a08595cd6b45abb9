/*
 * Gives a sample opener for each of four quest and NPC windows. The list and the tracker share one
 * log, while every chat gets a fresh talk.
 */
import '#src/controls/InputManager';
import '#src/gamedata/quests/guide/QuestGuide';
import { QuestData } from '#src/gamedata/quests/QuestData';
import { EventEmitter } from '#src/util/EventEmitter';
import type { Openings } from '../../testing/Openings';

const talk = () =>
  Object.assign(new EventEmitter(), {
    npc: { name: 'Ada', position: { x: 0, y: 0 } },
    message: 'Good day.',
    options: new Map([[1, 'Is it?']]),
    // These three do nothing, so no reply changes or closes the sample.
    pickOption() {},
    end() {},
    abandon() {},
  });

const log = new QuestData();

export const openings: Openings = {
  questlist: () => ui.questListDialog(log),
  questtracker: () => ui.questTrackerDialog(log),
  npcchat: () => ui.npcChatDialog(talk()),
  npcmenu: () => ui.npcMenuDialog('Ada', [{ label: 'Talk', action() {} }], { position: { x: 0, y: 0 } }),
};
