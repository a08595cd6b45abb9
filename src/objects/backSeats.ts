/** How long a ride that was announced waits for driver and passenger to come into sight. */
export const PENDING_BACK_SEAT_MS = 10_000;

/** Such rides, by the passenger's index. */
export const PENDING_BACK_SEATS = new Map<number, { driverIdx: number; at: number }>();
