/** Ticks of the zone's clock, by the names of their buttons. */
export const HOURS = { Morning: 3, Day: 30, Dusk: 61, Night: 80 } as const;
