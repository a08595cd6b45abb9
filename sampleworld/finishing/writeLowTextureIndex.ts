import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

/** The sample textures have no smaller copies; a list that says so spares modest devices a failed request. */
export function writeLowTextureIndex(folder: string): void {
  mkdirSync(join(folder, '_bundle'), { recursive: true });
  writeFileSync(
    join(folder, '_bundle/texture-low'),
    JSON.stringify({ root: '_texture-low/sample/', skip: 2, dirs: {} }),
  );
}
