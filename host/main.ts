import { readFileSync } from 'node:fs';
import { startConsole } from './console';
import { startHost } from './startHost';

const DEFAULT_PASSWORD = 'lakeside';
const port = Number(process.env.PORT || 8080);

// A test that starts this as its child takes it along when it ends.
process.once('disconnect', () => process.exit());

try {
  const password = process.env.PASSWORD;
  if (password && !/^.{6,32}$/.test(password)) {
    throw new Error('PASSWORD needs 6 to 32 characters: the login window takes no others.');
  }
  const { url, games } = await startHost({
    password: password || DEFAULT_PASSWORD,
    port,
    address: process.env.HOST,
    production: process.env.NODE_ENV === 'production',
    watch: true,
    config: readConfig(),
  });
  console.log(`The game is ready: open ${url}`);
  const hint = password ? 'the one in PASSWORD' : `"${DEFAULT_PASSWORD}"`;
  console.log(`Log in as "player" or, for staff, "staff"; the password of both is ${hint}.`);
  await startConsole(games);
} catch (error) {
  console.error(explain(error as NodeJS.ErrnoException));
  process.exit(1);
}

/** What the operator adds to the page's `config`. */
function readConfig(): Record<string, unknown> {
  let text: string;
  try {
    text = readFileSync('config.json', 'utf8');
  } catch {
    return {};
  }
  try {
    return JSON.parse(text);
  } catch (error) {
    throw new Error(`config.json is no valid JSON: ${(error as Error).message}`);
  }
}

function explain({ code, message, cause }: NodeJS.ErrnoException): string {
  switch (code) {
    case 'EADDRINUSE':
      return `Port ${port} is in use. Stop what uses it, or choose another: PORT=${port + 1} npm start`;
    case 'EACCES':
      return `Port ${port} is reserved for the system. Choose one above 1023: PORT=8080 npm start`;
    case 'EADDRNOTAVAIL':
    case 'ENOTFOUND':
      return `HOST must be an address of this machine, or 0.0.0.0 for all of them, not "${process.env.HOST}".`;
    case 'ERR_SOCKET_BAD_PORT':
      return `PORT must be a number from 0 to 65535, not "${process.env.PORT}".`;
  }
  return cause instanceof Error ? `${message}\n${cause.stack}` : message;
}
