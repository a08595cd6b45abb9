/** Measures one file of comparisons in a process of its own, and tells `main.ts`. */
import { measureFile } from './measure';

const results = await measureFile(process.argv[2]);
process.send?.(results, () => process.exit());
