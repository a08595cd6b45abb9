import { rolldown } from 'rolldown';

/** The offline worker: its name at the site's root, and what it is made from. */
export const WORKER = { name: 'sw.js', source: 'src/boot/offline/sw.ts' } as const;

/** A module and its imports as one plain script, for where no modules run. */
export async function bundleScript(input: string): Promise<string> {
  const bundle = await rolldown({ input });
  const { output } = await bundle.generate({ format: 'iife', minify: true });
  await bundle.close();
  return output[0].code;
}
