import type { Dialog } from '../widgets/Dialog';

/** How a test opens each window of one subject, by the name of its template. */
export type Openings = Record<string, () => Dialog>;
