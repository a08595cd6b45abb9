import { readFileSync } from 'node:fs';
import type { Lag } from './relay/SlowLine';

/** Of the first accounts, on a host that only this machine reaches. */
export const SAMPLE_PASSWORD = 'lakeside';

const DEFAULT_PORT = 8080;
const PASSWORD_LENGTH = /^.{12,32}$/;
const THIS_MACHINE = /^(localhost|127(\.\d+){3}|::1)$/i;

interface Settings {
  port: number;
  address: string;
  password: string;
  /** Empty for no staff account. */
  staffPassword: string;
  lag: Lag;
  /** What the operator adds to the page's `config`. */
  config: Record<string, unknown>;
}

/** What the operator has set. Throws, in words meant for them, what the host can't start with. */
export function readSettings(env: NodeJS.ProcessEnv, configFile = 'config.json'): Settings {
  const address = env.HOST || '127.0.0.1';
  const password = env.PASSWORD || SAMPLE_PASSWORD;
  if (password === SAMPLE_PASSWORD && !THIS_MACHINE.test(address)) {
    throw new Error(
      `Others can reach a host on ${address}, and anybody knows the sample password.\n` +
        `Choose one of your own: HOST=${address} PASSWORD=… npm start`,
    );
  }
  for (const name of ['PASSWORD', 'STAFF_PASSWORD']) {
    if (env[name] && !PASSWORD_LENGTH.test(env[name])) throw new Error(`${name} needs 12 to 32 characters.`);
  }
  // Whoever sets a password gives it to guests, and they are no staff
  const staffPassword = env.STAFF_PASSWORD || (env.PASSWORD ? '' : SAMPLE_PASSWORD);
  if (env.PASSWORD && staffPassword === password) {
    throw new Error('STAFF_PASSWORD must be another one than PASSWORD, which guests know.');
  }
  const lag = { delayMs: Number(env.DELAY || 0), jitterMs: Number(env.JITTER || 0) };
  if (!Object.values(lag).every((time) => Number.isFinite(time) && time >= 0)) {
    throw new Error('DELAY and JITTER are milliseconds: DELAY=150 JITTER=80 npm start');
  }
  const port = Number(env.PORT || DEFAULT_PORT);
  return { port, address, password, staffPassword, lag, config: readConfig(configFile) };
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
