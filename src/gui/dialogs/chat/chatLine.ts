/*
 * Turns one chat message into the element that the log shows. The type picks the filter group and
 * the tag through `CHANNELS`, then the line is put together from tag, speaker and words. Only
 * public lines with a sender have their words searched for mentions; the others just get their
 * emoji decoded.
 */
import { emojiDecode } from '#src/helpers/chat/emoji';
import { type Message, MSG_TYPE } from '#src/helpers/chat/GCM';
import { ALL, findMentions, isSameName } from '#src/helpers/chat/mentions';
import { block, type Markup, span } from '#src/platform/markup';

/** For each kind of message: the group by which the tabs filter, and the tag before the line. */
const CHANNELS: Record<number, [group: string, tag?: string]> = {
  [MSG_TYPE.SAY]: ['world'],
  [MSG_TYPE.SHOUT]: ['world', 'World'],
  [MSG_TYPE.WHISPER]: ['whisper'],
  [MSG_TYPE.PARTY]: ['party', 'Party'],
  [MSG_TYPE.TRADE]: ['world', 'Trade'],
  [MSG_TYPE.CLAN]: ['clan', 'Clan'],
  [MSG_TYPE.ALLY]: ['clan', 'Union'],
  [MSG_TYPE.SYSTEM]: ['system', 'System'],
  [MSG_TYPE.NOTICE]: ['system', 'Notice'],
  [MSG_TYPE.ERROR]: ['system', 'System'],
  [MSG_TYPE.QUEST]: ['system', 'Quest'],
  [MSG_TYPE.QUEST_REWARD]: ['system', 'Quest'],
  [MSG_TYPE.BROADCAST]: ['world', 'Broadcast'],
  [MSG_TYPE.VENDING]: ['world', 'Shop'],
  [MSG_TYPE.VEND_SALE]: ['vend-sale', 'Shop'],
  [MSG_TYPE.SERVER]: ['server'],
};

/** A line of the log. All words go in as text. Where the whole server listens, speaker and mentions can be replied to. */
export function chatLine({ type, message, sender, world }: Message): HTMLElement {
  // A type without an entry falls into the `system` group and has no tag.
  const [group, usualTag] = CHANNELS[type] ?? ['system'];
  // A server line is tagged with its world, so `[Name]` for a world called Name; without a world
  // it has no tag, since its entry holds none.
  const tag = (type === MSG_TYPE.SERVER && world) || usualTag;
  const isPublic = type === MSG_TYPE.BROADCAST || type === MSG_TYPE.SERVER;
  const line = block(
    `chat-msg chan-${group} ${GCM.types[type]?.name ?? 'system'}`,
    tag ? [span('chat-tag', `[${tag}]`), ' '] : null,
    sender ? [isPublic ? person('chat-from', sender.name) : span('chat-from', sender.name), ': '] : null,
    sender && isPublic ? withMentions(message) : emojiDecode(message),
  );
  // Looked up in the finished line, so `withMentions` needs to report nothing back.
  line.classList.toggle('mentions-me', line.querySelector('.mention-me') !== null);
  return line;
}

function withMentions(text: string): Markup {
  const pieces: Markup[] = [];
  let done = 0;
  for (const { name, start, end } of findMentions(text)) {
    const mention = person('chat-mention', name, `@${name}`);
    mention.classList.toggle('mention-me', name === ALL || isSameName(name, MC?.name));
    mention.classList.toggle('mention-all', name === ALL);
    pieces.push(emojiDecode(text.slice(done, start)), mention);
    done = end;
  }
  return [pieces, emojiDecode(text.slice(done))];
}

function person(className: string, name: string, shown = name): HTMLElement {
  const element = span(`${className} chat-person`, shown);
  // The bare name is kept here, because the shown text may have an @ before it.
  element.dataset.name = name;
  return Object.assign(element, { role: 'button', tabIndex: 0, title: `Reply to ${name}` });
}
