import { readFileSync } from 'node:fs';
import type { Lag } from './relay/SlowLine';

/** Of the first accounts, on a host that only this machine reaches. */
export const SAMPLE_PASSWORD = 'lakeside';

const DEFAULT_PORT = 8080;
const THIS_MACHINE = /^(localhost|127(\.\d+){3}|::1)$/i;

interface Settings {
  port: number;
  address: string;
  password: string;
  lag: Lag;
  /** What the operator adds to the page's `config`. */
  config: Record<string, unknown>;
}

/** What the operator has set. Throws, in words meant for them, what the host can't start with. */
export function readSettings(env: NodeJS.ProcessEnv, configFile = 'config.json'): Settings {
  const address = env.HOST || '127.0.0.1';
  const password = env.PASSWORD || SAMPLE_PASSWORD;
  if (!/^.{6,32}$/.test(password)) {
    throw new Error('PASSWORD needs 6 to 32 characters: the login window takes no others.');
  }
  if (password === SAMPLE_PASSWORD && !THIS_MACHINE.test(address)) {
    throw new Error(
      `Others can reach a host on ${address}, and anybody knows the sample password of its staff account.\n` +
        `Choose one of your own: HOST=${address} PASSWORD=… npm start`,
    );
  }
  const lag = { delayMs: Number(env.DELAY || 0), jitterMs: Number(env.JITTER || 0) };
  if (!Object.values(lag).every((time) => Number.isFinite(time) && time >= 0)) {
    throw new Error('DELAY and JITTER are milliseconds: DELAY=150 JITTER=80 npm start');
  }
  return { port: Number(env.PORT || DEFAULT_PORT), address, password, lag, config: readConfig(configFile) };
}

function readConfig(file: string): Record<string, unknown> {
  let config: unknown;
  try {
    config = JSON.parse(readFileSync(file, 'utf8'));
  } catch (error) {
    const { code, message } = error as NodeJS.ErrnoException;
    if (code === 'ENOENT') return {};
    throw new Error(`${file} ${code ? "can't be read" : 'is no valid JSON'}: ${message}`);
  }
  if (typeof config !== 'object' || !config || Array.isArray(config)) {
    throw new Error(`${file} holds no record. It should look like { "siteBase": "https://www.example.org" }`);
  }
  return { ...config };
}
