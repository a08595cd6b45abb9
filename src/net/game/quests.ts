import { RESULT_QUEST_REPLY_TRIGGER_SUCCESS, TYPE_QUEST_REQ_DO_TRIGGER } from '../../constants/serverCodes';
import { StrToHashKey } from '../../util/StrToHashKey';
import { from } from '../PacketEvents';
import type { Read } from '../PacketType';
import * as packets from '../packets/game/quests';
import type { GameClientCore, GameFamily } from './GameClientCore';

/** How long a reply still belongs to a request, on a bad line too: one kill can send a trigger once for each of ten quests. */
const AUTO_TRIGGER_QUIET_MS = 15_000;

/** Quests run on the server; the client asks for their steps. */
export const quests = {
  events: {
    quest_reply: from(packets.questReply, recognise),
    quest_vars: stateOf(),
    quest_log: stateOf(),
    questitem_list: stateOf(),
    wish_list: from(packets.firstQuestState, ({ wishes }) => wishes && { wishes }),
    questitem_reward: packets.questItemReward,
    quest_completion_data: packets.questCompletion,
    _kill: from(packets.questKill, ({ triggerHash }, client: QuestAsker) =>
      client.questRequest(TYPE_QUEST_REQ_DO_TRIGGER, 0, triggerHash, '', true),
    ),
  },

  requests: {
    /** A trigger's name goes before a number. Refusals of what the client sends by itself aren't the player's business. */
    questRequest(type: number, slot: number, id: number, trigger = '', auto = false): void {
      const hash = trigger ? StrToHashKey(trigger) : id;
      const at = Date.now();
      if (auto) {
        const sent = this._autoTriggers.get(hash);
        const pending = sent && at - sent.at <= AUTO_TRIGGER_QUIET_MS ? sent.pending : 0;
        this._autoTriggers.set(hash, { at, pending: pending + 1 });
      }
      // Asked now, of the state that the server is about to judge
      const luaFunction = trigger && GDM.getIfLoaded('quest_scripts')?.luaFunctionFor(trigger);
      if (luaFunction && Object.hasOwn(QuestScriptManager.LUA_EVENT_DIALOGS, luaFunction)) {
        this._luaDialogTriggers.set(hash, { at, luaFunction });
      }
      this.request(packets.questRequest, { type, slot, hash });
    },
  },
} satisfies GameFamily;

interface QuestAsker extends GameClientCore {
  questRequest(type: number, slot: number, id: number, trigger?: string, auto?: boolean): void;
}

/** The three events of one packet carry the same record. */
function stateOf() {
  return [from(packets.firstQuestState, stamp), from(packets.newQuestState, stamp)];
}

/** The time that a quest has left counts from now. */
function stamp({ state }: { state: packets.QuestState }): packets.QuestState {
  const now = Date.now();
  for (const quest of state.quests) quest.expiryReadAt ??= now;
  return state;
}

interface QuestReply extends Read<typeof packets.questReply> {
  /** The client had sent it by itself. */
  autoTrigger?: boolean;
  /** Whose dialog this step opens. */
  luaFunction?: string;
}

function recognise(reply: QuestReply, { _autoTriggers, _luaDialogTriggers }: GameClientCore): QuestReply {
  const { triggerHash, result } = reply;
  const isRecent = ({ at }: { at: number }) => Date.now() - at <= AUTO_TRIGGER_QUIET_MS;

  const sent = _autoTriggers.get(triggerHash);
  if (sent && isRecent(sent)) {
    reply.autoTrigger = true;
    sent.pending--;
  }
  if (sent && !(reply.autoTrigger && sent.pending > 0)) _autoTriggers.delete(triggerHash);

  const dialog = _luaDialogTriggers.get(triggerHash);
  if (dialog && result === RESULT_QUEST_REPLY_TRIGGER_SUCCESS) {
    _luaDialogTriggers.delete(triggerHash);
    if (isRecent(dialog)) reply.luaFunction = dialog.luaFunction;
  }
  return reply;
}
