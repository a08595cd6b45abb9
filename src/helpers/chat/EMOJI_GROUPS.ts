/** The emoji that can be said, each with the code that stands for it on the wire. The picker shows them in this order. */
export const EMOJI_GROUPS = [
  group(
    'Smileys',
    `😀 grinning  😃 smiley  😄 smile  😁 grin  😆 laughing  😅 sweat_smile
    😂 joy  🤣 rofl  😊 blush  😇 innocent  😉 wink  😍 heart_eyes
    😘 kissing  😋 yum  😛 tongue  😜 wink_tongue  🤑 money_mouth  🤗 hugs
    🤔 thinking  🤐 zipper  😐 neutral  😏 smirk  😒 unamused  🙄 roll_eyes
    😬 grimacing  😌 relieved  😔 pensive  😴 sleeping  😎 sunglasses  🤓 nerd
    😕 confused  😟 worried  😮 open_mouth  😱 scream  😢 cry  😭 sob
    😤 triumph  😠 angry  😡 rage  🤯 mind_blown`,
  ),
  group(
    'Gestures',
    `👍 thumbsup  👎 thumbsdown  👌 ok_hand  👏 clap  🙌 raised_hands  🙏 pray
    💪 muscle  🤝 handshake  👋 wave  ✌️ v  🤞 crossed_fingers  🤘 horns
    👉 point_right  👈 point_left  👆 point_up  👇 point_down`,
  ),
  group(
    'Symbols',
    `❤️ heart  💔 broken_heart  ✨ sparkles  🔥 fire  ⚡ zap  💥 boom
    ⭐ star  🌟 star2  🎉 tada  🎊 confetti  🏆 trophy  👑 crown
    💎 gem  💰 moneybag  🧡 ruridu  ✅ white_check  ❌ x  ❗ exclamation
    ❓ question  👀 eyes`,
  ),
  group(
    'Game',
    `⚔️ crossed_swords  🗡️ dagger  🏹 bow  🛡️ shield  🪄 wand  🧪 potion
    💀 skull  👾 monster  🐉 dragon  🐾 paws  🎯 target  🧭 compass
    🗺️ map  🎁 gift  🔑 key  ⚖️ scales`,
  ),
];

/** `list` has glyphs and codes in turn. */
function group(name: string, list: string): { name: string; items: [glyph: string, code: string][] } {
  return { name, items: Array.from(list.matchAll(/(\S+) (\w+)/g), ([, glyph, code]) => [glyph, code]) };
}
