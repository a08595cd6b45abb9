import { CXECURREQ, CXEINSTYPE } from '../../loaders/quests/chatCodes';
import type { NpcChatData } from '../../loaders/quests/NpcChatData';

/** Instructions from one page to the next. */
const STEP_BUDGET = 1000;

/** The requests that name a function or a trigger, by the instruction that makes them. */
const NAMING: Readonly<Record<number, number>> = {
  [CXEINSTYPE.LUACONDITION]: CXECURREQ.LUACONDITION,
  [CXEINSTYPE.LUAACTION]: CXECURREQ.LUAACTION,
  [CXEINSTYPE.QSDCONDITION]: CXECURREQ.QSDCONDITION,
  [CXEINSTYPE.QSDACTION]: CXECURREQ.QSDACTION,
};

/** Runs the program of an older conversation, up to wherever it needs something from outside. */
export class ConversationState {
  readonly spec: NpcChatData;
  readonly langId: string;
  nextPc = 0;
  message = '';
  readonly options = new Map<number, string>();
  /** What the last condition gave, or the id of the last reply. */
  condValue: unknown = -1;
  /** The function or trigger that the last request names. */
  condParam = '';
  #stepsLeft = STEP_BUDGET;

  constructor(spec: NpcChatData, langId: string) {
    this.spec = spec;
    this.langId = langId;
  }

  /** Gives one of `CXECURREQ`. Throws if the program runs out of its instructions, or in a circle without a page. */
  exec(): number {
    this.condParam = '';
    while (this.#stepsLeft-- > 0) {
      const instruction = this.spec.instructions[this.nextPc++];
      if (!instruction) throw new Error(`The conversation has no instruction ${this.nextPc - 1}`);
      const { type, jumpTarget = 0, stringId = 0, optionId = 0 } = instruction;
      switch (type) {
        case CXEINSTYPE.CLOSE:
          this.nextPc--;
          this.#stepsLeft = STEP_BUDGET;
          return CXECURREQ.CLOSE;
        case CXEINSTYPE.OPTCONDITION:
          this.#stepsLeft = STEP_BUDGET;
          return CXECURREQ.OPTCONDITION;
        case CXEINSTYPE.JUMP:
          this.nextPc = jumpTarget;
          break;
        case CXEINSTYPE.JUMPIF:
          if (this.condValue === instruction.condValue) this.nextPc = jumpTarget;
          break;
        case CXEINSTYPE.SETMESSAGE:
          this.message = this._getStringById(stringId);
          break;
        case CXEINSTYPE.SETOPTION:
          this.options.set(optionId, this._getStringById(stringId));
          break;
        case CXEINSTYPE.CLEAROPTIONS:
          this.options.clear();
          break;
        default:
          if (!(type in NAMING)) break;
          this.condParam = instruction.luaFuncName ?? instruction.qsdTriggerName ?? '';
          return NAMING[type];
      }
    }
    throw new Error('The conversation runs in a circle');
  }

  _getStringById(id: number): string {
    return this.spec.strings.get(this.langId)?.get(id) ?? '';
  }
}
