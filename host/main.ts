import { startHost } from './startHost';

const port = Number(process.env.PORT || 8080);

// A test that starts this as its child takes it along when it ends.
process.once('disconnect', () => process.exit());

try {
  const { url } = await startHost({
    port,
    address: process.env.HOST,
    production: process.env.NODE_ENV === 'production',
    watch: true,
  });
  console.log(`The game is ready: open ${url}`);
} catch (error) {
  const { code, message } = error as NodeJS.ErrnoException;
  const taken = `Port ${port} is in use. Stop what uses it, or choose another: PORT=${port + 1} npm start`;
  console.error(code === 'EADDRINUSE' ? taken : message);
  process.exit(1);
}
