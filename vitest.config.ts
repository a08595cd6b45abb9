import { availableParallelism } from 'node:os';
import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { BaseSequencer, type TestSpecification } from 'vitest/node';
import { BROWSER_FLAGS, findBrowser } from './tools/browser.mjs';

/** It starts the whole host, as the journeys do. */
const HOST_TEST = 'host/main.test.ts';

/** A journey mostly waits for the game; its browser and its host keep one or two cores busy. */
const JOURNEYS_AT_ONCE = Math.max(1, Math.round(availableParallelism() / 1.6));

/** Vitest asks for the same number in one group, whoever uses it. */
const BESIDE_JOURNEYS = { maxWorkers: JOURNEYS_AT_ONCE, sequence: { groupOrder: 1 } };

/** Begun last, one of these would run on alone for minutes. */
const LONG_JOURNEYS = /journeys\/\w+\/(evening|pictures|dropouts|world|crowds)\.test/;

class LongOnesFirst extends BaseSequencer {
  override async sort(files: TestSpecification[]): Promise<TestSpecification[]> {
    const rank = ({ moduleId }: TestSpecification) => (LONG_JOURNEYS.test(moduleId) ? 0 : 1);
    return (await super.sort(files)).sort((one, other) => rank(one) - rank(other));
  }
}

/**
 * What needs a browser comes after the rest. Browser tests run one file at a time, beside the journeys: their pages share
 * one software graphics card.
 */
export default defineConfig({
  test: {
    sequence: { sequencer: LongOnesFirst },
    projects: [
      {
        test: {
          name: 'node',
          include: ['{src,host,sampleworld,tools,bench}/**/*.test.ts'],
          exclude: ['**/*.browser.test.ts', HOST_TEST],
          environment: 'node',
          // As apart from each other as processes are, for two thirds of the work.
          pool: 'threads',
          // Some play a whole fight with the servers, and a busy machine is slow.
          testTimeout: 90_000,
        },
      },
      {
        // As the game's own build: `/public/` is an address of the page.
        publicDir: false,
        // Found only while tests run, they would reload the page under one.
        optimizeDeps: { include: ['js-md5', 'socket.io-client', 'three/addons/utils/BufferGeometryUtils.js'] },
        test: {
          name: 'browser',
          include: ['src/**/*.browser.test.ts'],
          ...BESIDE_JOURNEYS,
          browser: {
            enabled: true,
            fileParallelism: false,
            headless: true,
            screenshotFailures: false,
            viewport: { width: 1280, height: 720 },
            provider: playwright({ launchOptions: { executablePath: findBrowser(), args: BROWSER_FLAGS } }),
            instances: [{ browser: 'chromium' }],
          },
        },
      },
      {
        test: {
          name: 'journeys',
          include: ['journeys/**/*.test.ts', HOST_TEST],
          globalSetup: 'journeys/support/prepareAll.ts',
          ...BESIDE_JOURNEYS,
          testTimeout: 300_000,
          hookTimeout: 180_000,
          expect: { poll: { timeout: 40_000 } },
        },
      },
    ],
  },
});
