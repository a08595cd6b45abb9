import type { QuestData } from '#src/gamedata/quests/QuestData';
import type { Dialog } from '../../widgets/Dialog';
import { onOwnRun } from '../escorts/courier/CourierEntry';

/** Tells the list or the tracker whenever what it shows has changed: the quests, and the events among them. */
export function followEntries(window: Dialog, log: QuestData, update: () => void): void {
  window.listen(log, 'changed', update);
  window.listen(BossHunt, 'state_changed', update);
  window.listen(EggCourier, 'changed', onOwnRun(update));
}
