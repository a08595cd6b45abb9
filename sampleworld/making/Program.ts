import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { writeFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { basename, dirname, isAbsolute, join, resolve } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import { runApart } from './runApart';

const SAMPLE_WORLD = fileURLToPath(new URL('..', import.meta.url));
/** Stays outside the programs: it would take longer to bundle than all the rest. */
const THREE = join(dirname(createRequire(import.meta.url).resolve('three')), 'three.module.js');
/** Names its version. */
const THREE_PACKAGE = join(THREE, '../../package.json');

/**
 * A step's module and all that it uses, as one plain script. What it doesn't use of a file is left out, comments too,
 * so its digest changes only with what could change its work.
 */
export class Program {
  readonly digest: string;
  /** The files that went into it. */
  readonly sources: readonly string[];
  readonly #name: string;
  readonly #code: string;

  private constructor(name: string, code: string, sources: readonly string[]) {
    this.#name = name;
    this.#code = code;
    this.sources = [...sources, THREE_PACKAGE];
    this.digest = createHash('sha1').update(code).update(readFileSync(THREE_PACKAGE)).digest('hex');
  }

  static async bundle(module: string): Promise<Program> {
    // Loaded only when the world is made, so that the host starts fast.
    const { rolldown } = await import('rolldown');
    const build = await rolldown({
      input: resolve(SAMPLE_WORLD, `${module}.ts`),
      platform: 'node',
      external: 'three',
      experimental: { attachDebugInfo: 'none' },
    });
    try {
      const { output } = await build.generate({ comments: false, codeSplitting: false });
      return new Program(basename(module), output[0].code, (await build.watchFiles).filter(isAbsolute));
    } finally {
      await build.close();
    }
  }

  /** Lets it write into a folder. Its script is left beside that. */
  async run(folder: string): Promise<void> {
    const script = `${folder}.mjs`;
    await writeFile(script, this.#code.replaceAll('from "three"', `from "${pathToFileURL(THREE)}"`));
    await runApart(resolve(script), this.#name, resolve(folder));
  }
}
