import { expect } from 'vitest';
import { strike } from '#host/servers/zone/rules/combat/fighting';
import type { Fighter } from '#host/servers/zone/types';
import { arrival } from './arrival';
import type { Playground, Who } from './openPlayground';

declare global {
  /** Every word that was written across the screen, for those that are gone again in a moment. */
  var shouted: string[];
}

/** Warden comes into the world, for the events that a journey then starts. Each test ends with `endEvents`. */
export async function attendEvents(game: Playground, at?: Who['at']) {
  const { events } = game.host.games;
  const warden = await game.enter({ name: 'Warden', at });
  const { page } = warden;
  await page.evaluate(noteWords);
  /** The server has another one after each login. */
  const player = () => game.playerOf(warden.character);

  return {
    events,
    warden,
    page,
    player,
    textOf: (selector: string, on = page) => expect.poll(() => on.locator(`${selector}:visible`).allTextContents()),
    /** At any time during this test. */
    wasShown: (words: string) => expect.poll(() => page.evaluate(() => shouted.join('\n'))).toContain(words),

    /** Without waiting for a whole fight. */
    finish(victor: Fighter, victim: Fighter): void {
      victim.hp = 1;
      while (victim.hp > 0) strike(game.zones, victor, victim);
    },

    /** The line breaks, and the same character logs in again on the same page. */
    async cutOffAndReturn(): Promise<void> {
      player().end();
      await page.locator('.dialog .button:visible').getByText('OK', { exact: true }).click();
      await game.setOut(page, { name: 'Warden' });
      await arrival(page);
    },

    /** With a zone, it waits for the player to be sent back there. */
    async endEvents(homeZoneNo?: number): Promise<void> {
      events.stopAll();
      if (homeZoneNo !== undefined) await arrival(page, homeZoneNo);
      await page.evaluate(() => void shouted.splice(0));
      expect(game.errors).toEqual([]);
    },
  };
}

/** Runs in the page. */
function noteWords(): void {
  globalThis.shouted = [];
  new MutationObserver((changes) => {
    for (const { addedNodes } of changes) shouted.push(...[...addedNodes].map((node) => node.textContent ?? ''));
  }).observe(ui._element, { childList: true, subtree: true });
}
