/** Where a walk to an object stops, in metres, when the order names no distance of its own. */
export const AVT_CLICK_EVENT_RANGE = 10;
export const NPC_CLICK_EVENT_RANGE = 2.5;
export const ITEM_CLICK_EVENT_RANGE = 1.5;

/** An NPC's menu and conversation close beyond this; a walk that just stopped must stay inside it. */
export const NPC_TALK_LEAVE_RANGE = NPC_CLICK_EVENT_RANGE + 2;
/** How near a player must be to browse a stall; a click from farther off walks there first. */
export const VEND_SHOP_OPEN_RANGE = AVT_CLICK_EVENT_RANGE + 1;
/** The open stall window closes beyond this. */
export const VEND_SHOP_LEAVE_RANGE = VEND_SHOP_OPEN_RANGE + 4;

/** Distance from a gate's point at which the client asks to warp. */
export const WARP_GATE_TRIGGER_RANGE = 5;

/** The portal that swirls on every gate: its row in the effect file table, and its lift above the ground. */
export const WARP_PORTAL_EFFECT_IDX = 1407;
export const WARP_PORTAL_HEIGHT_OFFSET = 1.5;
/** Within this distance of a gate, the player's own footing is taken as the gate's floor. */
export const WARP_PORTAL_PLACE_RANGE = 60;
/** Within this distance, that floor is final. */
export const WARP_PORTAL_CONFIRM_RANGE = 15;
/** How far above the player's feet the downward floor probe starts. */
export const WARP_PORTAL_HEAD_ROOM = 2.5;
