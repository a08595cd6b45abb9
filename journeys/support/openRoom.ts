import type { Page } from 'playwright';
import type { Game } from './openGame';

/** One thing of the client alone, shown without the files of these names; and what the page told the console. */
export async function openRoom(
  game: Game,
  name: string,
  missing: string[] = [],
): Promise<{ page: Page; lines: string[] }> {
  const page = await game.newPage('/appversion');
  const lines: string[] = [];
  page.on('console', (line) => lines.push(line.text()));
  for (const file of missing) await page.route(new RegExp(file), (route) => route.fulfill({ status: 404 }));
  await page.goto(`${game.host.url}/showroom/?${name}`);
  await page.waitForSelector('[data-ready]');
  return { page, lines };
}
