/** Chat travels with one byte a character, so an emoji goes as its code between colons: `:smile:`. */
import { toOneByte } from '#src/util/text/toOneByte';
import { EMOJI_GROUPS } from './EMOJI_GROUPS';

const ITEMS = EMOJI_GROUPS.flatMap(({ items }) => items);
const _emojiToCode = new Map(ITEMS.map(([glyph, code]) => [glyph, `:${code}:`]));
const _codeToEmoji = new Map(ITEMS.map(([glyph, code]) => [code, glyph]));
/** The longest first, so that no glyph is taken for the beginning of another. */
const _emojiPattern = new RegExp([..._emojiToCode.keys()].sort((a, b) => b.length - a.length).join('|'), 'g');
const SHORTCODE = /:([\w+-]{1,20}):/g;

export function emojiEncode(text: string): string {
  return text && toOneByte(text.replace(_emojiPattern, (glyph) => _emojiToCode.get(glyph)!));
}

/** What is no code of the table stays as it was typed. */
export function emojiDecode(text: string): string {
  if (!text?.includes(':')) return text;
  return text.replace(SHORTCODE, (written, code: string) => _codeToEmoji.get(code.toLowerCase()) ?? written);
}
