// Runs one part of the world's making: `worker.mjs PROGRAM FUNCTION FOLDER`.
import { pathToFileURL } from 'node:url';

// Nobody waits any more.
process.once('disconnect', () => process.exit(1));

const [program, name, folder] = process.argv.slice(2);
const exported = await import(pathToFileURL(program).href);
await exported[name](folder);
process.exit(0);
