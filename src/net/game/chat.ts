import * as packets from '../packets/game/chat';
import type { GameFamily } from './GameClientCore';

const RAGE_COMMAND = /^\/bosshunt\s+rage\s*$/i;

/** What is said in the zone. */
export const chat = {
  events: {
    chat_say: packets.sayLine,
    chat_whisper: packets.whisperLine,
    chat_party: packets.partyLine,
    chat_shout: packets.shoutLine,
    chat_trade: packets.tradeLine,
    chat_union: packets.unionLine,
  },

  requests: {
    /** Commands go the same way. The one that enrages a boss only learns here which boss is selected. */
    chatSay(message: string): void {
      // The host's scripted players talk too, and have no page.
      const selected = globalThis.MC?.target?.serverObjectIdx ?? 0;
      const isRage = selected > 0 && RAGE_COMMAND.test(message);
      this.request(packets.say, { message: isRage ? `/bosshunt rage ${selected}` : message });
    },

    chatShout(message: string): void {
      this.request(packets.shout, { message });
    },

    chatWhisper(name: string, message: string): void {
      this.request(packets.whisper, { name, message });
    },

    chatParty(message: string): void {
      this.request(packets.sayToParty, { message });
    },

    chatTrade(message: string): void {
      this.request(packets.offerInTradeChat, { message });
    },

    chatUnion(message: string): void {
      this.request(packets.sayToUnion, { message });
    },
  },
} satisfies GameFamily;
