import '#src/controls/InputManager';
import { EventEmitter } from '#src/util/EventEmitter';
import type { Openings } from '../../testing/Openings';

const talk = () =>
  Object.assign(new EventEmitter(), {
    npc: { name: 'Ada', position: { x: 0, y: 0 } },
    message: 'Good day.',
    options: new Map([[1, 'Is it?']]),
    pickOption() {},
    end() {},
    abandon() {},
  });

export const openings: Openings = {
  npcchat: () => ui.npcChatDialog(talk()),
  npcmenu: () => ui.npcMenuDialog('Ada', [{ label: 'Talk', action() {} }], { position: { x: 0, y: 0 } }),
};
