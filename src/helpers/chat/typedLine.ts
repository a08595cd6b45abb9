/** What a line in the chat box's field means: where it goes, and how it is made into a reply. */
import { emojiEncode } from './emoji';
import { MSG_TYPE } from './GCM';
import { mentions } from './mentions';

export const CHAT_TABS = ['all', 'server', 'world', 'party', 'clan'] as const;
export type ChatTab = (typeof CHAT_TABS)[number];

/** The channel of a line without a prefix; where there is none, it is said aloud. */
const CHAT_TAB_PREFIX: Partial<Record<ChatTab, string>> = { world: '!', party: '#', clan: '@' };
const RECALL = /^\/(?:un)?stuck(?:\s|$)/i;
const BROADCAST = /^\/b(?:\s+|$)/i;
/** Characters on the wire. With the speaker's name before it, the line must still fit a packet. */
const LONGEST_LINE = 1000;

/** Gives what the field holds afterwards, or null for a line that was refused and stays. */
export function sendTypedLine(typed: string, tab: ChatTab): string | null {
  const line = emojiEncode(typed);
  if (line.length > LONGEST_LINE) {
    GCM.error('That line is too long to send.');
    return null;
  }
  if (RECALL.test(line)) {
    recall();
    return '';
  }
  if (BROADCAST.test(line)) return !GCM.refusesAll(line) && GCM.say(line) ? '' : null;

  // On the Server tab an at sign begins a mention, and no line to the clan.
  const chosen = tab === 'server' && line.startsWith('@') ? undefined : channelOf(line[0]);
  if (chosen) {
    const isWhisper = chosen === GCM.types[MSG_TYPE.WHISPER];
    if (isWhisper && GCM.refusesName(typed.slice(1).split(' ', 1)[0])) return null;
    if (!chosen.sendFunc(line.slice(1))) return null;
    return isWhisper ? line.slice(0, line.indexOf(' ') + 1) : line[0];
  }
  const usual =
    tab === 'server' && !line.startsWith('/') ? GCM.types[MSG_TYPE.SERVER] : channelOf(CHAT_TAB_PREFIX[tab]);
  return (usual ?? GCM.types[MSG_TYPE.SAY]).sendFunc(line) ? '' : null;
}

export function asBroadcastReply(typed: string, name: string): string {
  return BROADCAST.test(typed) && mentions(typed, name) ? typed : `/b @${name} ${typed.replace(BROADCAST, '')}`;
}

export function asServerReply(typed: string, name: string): string {
  const words = typed.replace(BROADCAST, '');
  return mentions(words, name) ? words : `@${name} ${words}`;
}

const channelOf = (prefix: string | undefined) => GCM.types.find((channel) => channel.prefix === prefix);

function recall(): void {
  if (GZM.map?.recallToSafeGround()) GCM.notice('Moved you back to the last solid ground you stood on.');
  else GCM.error('No safe ground on file yet -- walk about for a moment, then try /unstuck again.');
}
