import { StoredMarks } from '../reading/StoredMarks';

export const TUTORIAL_SEEN_KEY = 'torv.tutorial.seen';

/** Read afresh each time: a second screen shares them. */
const marks = new StoredMarks(TUTORIAL_SEEN_KEY, {
  read: 'Tutorial: could not read the seen list:',
  write: 'Tutorial: could not save the seen list:',
});

const seenKey = (guideId: string) => `${globalThis.MC?.name ?? '?'}|${guideId}`;

/** Whether this character has been shown the guide on this browser. */
export function tutorialSeen(guideId: string): boolean {
  return marks.read().has(seenKey(guideId));
}

export function tutorialMarkSeen(guideId: string): void {
  const seen = marks.read();
  if (!seen.has(seenKey(guideId))) marks.write(seen.add(seenKey(guideId)));
}
