/**
 * All tests, or those whose path has one of the words given. A real browser on a busy machine fails now and then for no
 * fault of the game's: a few files that drive one get a second run, alone, and are named at the end. Whatever else
 * fails, or fails twice, fails the whole.
 */
import { relative } from 'node:path';
import { type CliOptions, startVitest } from 'vitest/node';

const MOST_SECOND_RUNS = 3;

async function run(files: string[], options: CliOptions = {}) {
  const vitest = await startVitest('test', files, { run: true, ...options });
  const modules = vitest.state.getTestModules();
  const failed = modules.filter((file) => !file.ok());
  const hasStrayErrors = vitest.state.getUnhandledErrors().length > 0;
  await vitest.close();
  return { found: modules.length, failed, hasStrayErrors };
}

const words = process.argv.slice(2);
const { found, failed, hasStrayErrors } = await run(words);
if (found === 0) {
  console.error(`No test file has ${words.map((word) => `"${word}"`).join(' or ')} in its path.`);
  process.exit(1);
}
const mayRunAgain = failed.length <= MOST_SECOND_RUNS && failed.every(({ project }) => project.name !== 'node');
if (failed.length > 0 && mayRunAgain && !hasStrayErrors) {
  const files = failed.map(({ moduleId }) => relative('.', moduleId));
  process.exitCode = 0;
  await run(files, { fileParallelism: false });
  if (!process.exitCode) console.warn(`UNSTEADY, passed only in a second run: ${files.join(', ')}`);
}
process.exit();
