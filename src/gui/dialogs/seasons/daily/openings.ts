/*
 * Maps the key `events` to a function that creates the events dialog.
 */
import type { Openings } from '#src/gui/testing/Openings';

export const openings: Openings = {
  events: () => ui.eventsDialog(),
};
