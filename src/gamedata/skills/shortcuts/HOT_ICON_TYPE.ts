/** What an icon slot or a shortcut holds. */
export const HOT_ICON_TYPE = {
  EMPTY: 0,
  ITEM: 1,
  COMMAND: 2,
  SKILL: 3,
  EMOTE: 4,
  DIALOG: 5,
  CLAN_SKILL: 6,
} as const;

declare global {
  var HOT_ICON_TYPE: typeof import('./HOT_ICON_TYPE').HOT_ICON_TYPE;
}
globalThis.HOT_ICON_TYPE = HOT_ICON_TYPE;
