// Installs what `npm start` and `npm test` need and is missing: the packages, and with --browser a Chromium.
// It runs before any package is there, so it uses Node.js alone.
import { execFileSync } from 'node:child_process';
import { statSync } from 'node:fs';
import { findBrowser } from './browser.mjs';

const NEEDED = [20, 19];

const [major, minor] = process.versions.node.split('.').map(Number);
// The minor number counts only when the major is equal: 20.9 stops here, while 22.0 passes.
if (major < NEEDED[0] || (major === NEEDED[0] && minor < NEEDED[1])) {
  fail(`This project needs Node.js ${NEEDED.join('.')} or newer; this is ${process.versions.node}.`);
}

// A missing file counts as time 0, so a checkout without node_modules is older than its lock file
// and gets installed.
if (changedAt('node_modules/.package-lock.json') < changedAt('package-lock.json')) {
  console.log('Installing packages…');
  try {
    // Development packages come too, even where NODE_ENV is production.
    run('npm', ['ci', '--include=dev', '--no-audit', '--no-fund']);
  } catch {
    fail('The packages could not be installed; npm says above why. Run this again once that is mended.');
  }
}

if (process.argv.includes('--browser') && !findBrowser()) installBrowser();

function installBrowser() {
  const cure = 'Install Chromium or Chrome, or set CHROME_PATH to its program file, and run this again.';
  // With CHROME_PATH set, findBrowser tries nothing else, so an installed Chromium would still go
  // unseen.
  if (process.env.CHROME_PATH) fail(`CHROME_PATH names no program file: ${process.env.CHROME_PATH}\n${cure}`);
  if (process.platform !== 'linux' || process.getuid?.() !== 0) fail(`The tests need a browser.\n${cure}`);
  console.log('Installing Chromium…');
  try {
    const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
    run('apt-get', ['update', '-qq'], env);
    const packages = ['chromium-headless-shell', 'fonts-liberation'];
    run('apt-get', ['install', '-y', '-qq', '--no-install-recommends', ...packages], env);
  } catch (error) {
    fail(`Chromium could not be installed from the system's packages (${error.message}).\n${cure}`);
  }
  if (!findBrowser()) fail(`Chromium was installed, but is not on the PATH.\n${cure}`);
}

/**
 * Throws when the command can't start or exits with other than 0, which the callers' catch blocks
 * turn into fail. Input is ignored, so no prompt can wait for an answer; on Windows npm is a
 * script that needs a shell.
 */
function run(command, args, env = process.env) {
  execFileSync(command, args, { env, stdio: ['ignore', 'inherit', 'inherit'], shell: process.platform === 'win32' });
}

function changedAt(file) {
  return statSync(file, { throwIfNoEntry: false })?.mtimeMs ?? 0;
}

/**
 * Ends the process at once, so code after a call needs no return.
 */
function fail(message) {
  console.error(message);
  process.exit(1);
}
