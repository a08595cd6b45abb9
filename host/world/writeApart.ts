/** Runs what a module is called after: `writeApart.ts skies/writeSkies FOLDER`. */
import { basename } from 'node:path';

// Nobody waits any more.
process.once('disconnect', () => process.exit(1));

const [module, folder] = process.argv.slice(2);
const exported = await import(`./${module}.ts`);
await exported[basename(module)](folder);
process.exit(0);
