/**
 * All tests. A real browser on a busy machine fails now and then for no fault of the game's: a few files that drive one
 * get a second run, alone, and are named at the end. Whatever else fails, or fails twice, fails the whole.
 */
import { relative } from 'node:path';
import { startVitest } from 'vitest/node';

const MOST_SECOND_RUNS = 3;

async function run(files: string[] = []) {
  const vitest = await startVitest('test', files, { run: true, ...(files.length > 0 && { fileParallelism: false }) });
  const failed = vitest.state.getTestModules().filter((file) => !file.ok());
  const hasStrayErrors = vitest.state.getUnhandledErrors().length > 0;
  await vitest.close();
  return { failed, hasStrayErrors };
}

const { failed, hasStrayErrors } = await run();
const mayRunAgain = failed.length <= MOST_SECOND_RUNS && failed.every(({ project }) => project.name !== 'node');
if (failed.length > 0 && mayRunAgain && !hasStrayErrors) {
  const files = failed.map(({ moduleId }) => relative('.', moduleId));
  process.exitCode = 0;
  await run(files);
  if (!process.exitCode) console.warn(`UNSTEADY, passed only in a second run: ${files.join(', ')}`);
}
process.exit();
