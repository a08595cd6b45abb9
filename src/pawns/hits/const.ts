/** Frame events from here on mark the moment at which a swing connects or fires. */
export const SWING_EVENT_MIN = 31;
/** Those of an avatar that lie beyond belong to its skills. */
export const AVATAR_SWING_EVENT_MAX = 33;
export const SWING_EVENT_MAX = 36;

/** From a marker to the contact, at time scale 1. */
export const IMPACT_DELAY_MS = 70;
/** So long after a contact a blow still looks as if it had just landed. */
export const RECENT_SWING_MS = 200;
/** Nothing waits longer for a contact. */
export const PENDING_HIT_FALLBACK_MS = 400;
