import { type Browser, type BrowserContextOptions, chromium, type Page } from 'playwright';
import { containedFaults } from '#host/servers/contain';
import { type Host, type HostOptions, startHost } from '#host/startHost';
import { BROWSER_FLAGS, findBrowser } from '../../tools/browser.mjs';
import { silence } from './silence';
import { watchMaterials } from './watchMaterials';

/** Browsers report every 404 as an error: of small textures, which most hosts lack, of a bare page's icon and of the sticker that has no picture. */
const OPTIONAL_FILE = /\/(_bundle\/texture-low|favicon\.ico|stickers\/batling\.png)$/;
/** On a busy machine the first files are asked for before the token has come, and once more with it. */
const ASKED_EARLY = /status of 403.*\/data\//;

/** Puts the page together several times as fast, but leaves a canvas of the other renderer blank. */
const WEBGL_ONLY = '--disable-gpu-compositing';

/** For anything that a page is waited for: a busy machine is slow. Who is writing a journey may want less. */
const PATIENCE_MS = Number(process.env.PATIENCE_MS ?? 90_000);

export interface Game {
  host: Host;
  browser: Browser;
  page: Page;
  /** What the console reported as an error, and uncaught errors, of every page opened here. */
  errors: string[];
  /** One more player: a page with cookies and storage of its own. */
  newPage(path?: string): Promise<Page>;
  close(): Promise<void>;
}

export interface GameOptions extends HostOptions {
  /** What follows the host's address: `/#state=empty`. */
  path?: string;
  browser?: BrowserContextOptions;
  /** Pages play what a player would hear. */
  sound?: boolean;
}

/**
 * A host on a free port, and a browser with its page open: `const { page, errors } = await openGame()`. It plays the
 * sources; with `production`, the built client, which the first such journey builds if its sources have changed.
 * That one starts several times as fast, and takes a state too: `{ production: true, config: { state: 'empty' } }`.
 *
 * It stays on WebGL without trying the other renderer, unless `config.webgl` is false. Closing it fails if a page has
 * held a material that the other one can't draw, or if something went wrong on the game servers.
 */
export async function openGame({ path = '/', browser: context, sound, ...more }: GameOptions = {}): Promise<Game> {
  const options = { compress: false, ...more };
  const config = { webgl: true, ...options.config };
  const args = config.webgl ? [...BROWSER_FLAGS, WEBGL_ONLY] : BROWSER_FLAGS;
  const launch = chromium.launch({ executablePath: findBrowser(), args });
  const [browser, host] = await Promise.all([launch, startHost({ ...options, config })]).catch(async (error) => {
    await (await launch).close();
    throw error;
  });
  const errors: string[] = [];
  const unported = new Set<string>();
  const faultsBefore = containedFaults();

  async function newPage(to = path): Promise<Page> {
    // The offline worker would answer in the place of a host or a route that is meant to misbehave.
    const page = await browser.newPage({ viewport: { width: 1280, height: 720 }, serviceWorkers: 'block', ...context });
    page.setDefaultTimeout(PATIENCE_MS);
    page.on('pageerror', (error) => errors.push(String(error.stack ?? error)));
    page.on('console', (line) => {
      const { url } = line.location();
      const isHarmless = OPTIONAL_FILE.test(url) || ASKED_EARLY.test(`${line.text()} ${url}`);
      if (line.type() === 'error' && !isHarmless) errors.push(`${line.text()} (${url})`);
    });
    await watchMaterials(page, unported);
    if (!sound) await silence(page);
    await page.goto(host.url + to);
    return page;
  }

  async function close(): Promise<void> {
    await browser.close();
    await host.close();
    if (unported.size > 0) throw new Error(`${[...unported].join('; ')}: see src/render/webgpu/README.md`);
    if (containedFaults() > faultsBefore) throw new Error('Something went wrong on the game servers: see their log.');
  }

  try {
    return { host, browser, page: await newPage(), errors, newPage, close };
  } catch (error) {
    await close();
    throw error;
  }
}
