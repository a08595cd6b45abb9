/** The selectors of the HUD's parts by which others find their place. */
export const CARD = '.dialog.character-status';
export const BUFFS = '.dialog.buffbar';
export const STRIP = '.dialog.currency-bar';
export const TRACKER = '.dialog.quest-tracker';
/** One that the player has moved takes no room from the left column. */
export const DOCKED_TRACKER = `${TRACKER}:not(.placed-by-player)`;
export const CHAT = '.dialog.chatbox';
/** Of an event. */
export const BANNER = '.event-window:not([hidden]) > .hud-plate:not([hidden])';
/** On an upright phone it has the top of the left column. */
export const TALL_BANNER = '.tall-banner:not([hidden])';
/** The map, and the menu's two rails: its own frame is as wide as a phone. */
export const CORNER = '.dialog.minimap, .menu-side, .menu-rail';
/** A frame that is mostly air, and what can be pressed in it. */
export const CLUSTER = '.dialog.combatbar';
export const CLUSTER_BUTTONS = `${CLUSTER} :is(.button, .cb-look, .slot)`;
