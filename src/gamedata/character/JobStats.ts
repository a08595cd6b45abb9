import { JOB_DEFAULTS, JOB_NAMES, JOB_WEIGHTS, JOBSTAT, type JobWeights, VISITOR } from './jobWeights';

/** What each job makes of a character's attributes. */
export const JobStats = {
  JOBSTAT,
  JOB_DEFAULTS,
  JOB_WEIGHTS,
  JOB_NAMES,

  /** An unknown job counts as none. */
  getJobWeights: (job: number | undefined): JobWeights => JOB_WEIGHTS[job ?? VISITOR] ?? JOB_WEIGHTS[VISITOR],
  getJobName: (job: number | undefined): string => JOB_NAMES[job ?? VISITOR] ?? JOB_NAMES[VISITOR],
};

declare global {
  var JobStats: typeof import('./JobStats').JobStats;
}
globalThis.JobStats = JobStats;
