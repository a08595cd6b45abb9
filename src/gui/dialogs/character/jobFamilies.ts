/** By the hundreds of a job's number. Each has a portrait in the style sheets, as `job-muse`. */
export const JOB_FAMILIES = ['visitor', 'soldier', 'muse', 'hawker', 'dealer'];

export const jobFamily = (job = 0): string => JOB_FAMILIES[Math.floor(job / 100)] ?? JOB_FAMILIES[0];
