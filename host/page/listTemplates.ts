import { readdir } from 'node:fs/promises';
import { join } from 'node:path';

/** The windows' templates at any depth below a folder, by their file names in lower case. */
export async function listTemplates(folder: string): Promise<Map<string, string>> {
  const templates = new Map<string, string>();
  for (const { name, parentPath } of await readdir(folder, { recursive: true, withFileTypes: true })) {
    if (!name.endsWith('.html')) continue;
    const [key, file] = [name.toLowerCase(), join(parentPath, name)];
    if (templates.has(key)) throw new Error(`${file} and ${templates.get(key)} share one address: rename one.`);
    templates.set(key, file);
  }
  return templates;
}
