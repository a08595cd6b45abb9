/*
 * Prepares the client for players; a failure is explained on the error output and ends the process
 * with status 1.
 */
import { explain } from './explain';
import { BUILT, prepareClient } from './page/prepareClient';

try {
  await prepareClient();
  console.log(`The client for players is in ${BUILT}/.`);
} catch (error) {
  console.error(explain(error as Error, process.env));
  process.exit(1);
}
