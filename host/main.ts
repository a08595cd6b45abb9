/*
 * Starts the host with settings from the environment, opens the market, starts the daily events,
 * prints how to log in and hands over to the console. A failure in any of these steps ends in one
 * explained message.
 */
import { startConsole } from './console';
import { explain } from './explain';
import { openMarket } from './servers/zone/families/trade/stalls/openMarket';
import { readSettings, SAMPLE_PASSWORD } from './settings';
import { startHost } from './startHost';

// A test that starts this as its child takes it along when it ends.
process.once('disconnect', () => process.exit());

try {
  const settings = readSettings(process.env);
  const forEngineers = process.argv.includes('--dev');
  const { url, games } = await startHost({ ...settings, production: !forEngineers, watch: forEngineers });
  openMarket(games.zone.zones);
  await games.events.start('daily');
  console.log(`The game is ready: open ${url}`);
  const { password, staffPassword } = settings;
  // The sample password is printed as it is; any other is only named by its setting, which keeps
  // it out of the output.
  const hintOf = (word: string, setting: string) => (word === SAMPLE_PASSWORD ? `"${word}"` : `the one in ${setting}`);
  console.log(`Log in as "player"; the password is ${hintOf(password, 'PASSWORD')}.`);
  if (staffPassword) console.log(`Staff is "staff", and the password ${hintOf(staffPassword, 'STAFF_PASSWORD')}.`);
  if (forEngineers) console.log(`The showroom is at ${url}/showroom/`);
  await startConsole(games);
} catch (error) {
  console.error(explain(error as Error, process.env));
  // Needed even after the message: a host that already listens would keep the process alive.
  process.exit(1);
}
