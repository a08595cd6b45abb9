/** The clock as event packets carry it: whole seconds. */
export const unixTime = (): number => Math.floor(Date.now() / 1000);
