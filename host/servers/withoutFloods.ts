import type { Answer, Peer } from './PacketServer';

/** So many lines may come at once, and go on at this pace: more than anybody types, or lets a macro repeat. */
const LINES_AT_ONCE = 20;
const MS_PER_LINE = 200;

/** Lines with no rest between them. */
interface Talk {
  /** When the lines that were heard have had their time. */
  until: number;
  hasBeenTold: boolean;
}

/** Answers to chat that leave out what floods the others. Whoever sends it is told, once for each flood. */
export function withoutFloods<P extends Peer>(
  tell: (peer: P, words: string) => void,
  answers: Answer<P>[],
): Answer<P>[] {
  const talks = new WeakMap<P, Talk>();
  return answers.map(({ kind, run }) => ({
    kind,
    run(peer, request) {
      const now = performance.now();
      let talk = talks.get(peer);
      if (!talk || talk.until < now) {
        talk = { until: now, hasBeenTold: false };
        talks.set(peer, talk);
      }
      if (talk.until < now + LINES_AT_ONCE * MS_PER_LINE) {
        talk.until += MS_PER_LINE;
        run(peer, request);
      } else if (!talk.hasBeenTold) {
        talk.hasBeenTold = true;
        tell(peer, 'You are talking too fast: not every line was heard.');
      }
    },
  }));
}
