// `npm start`: the local service and the app, with everything they need installed first.
import path from 'node:path';
import { installPackages, root } from './install.mjs';

const SERVICE_PORT = 4200;
const APP_PORT = 4100;

installPackages();
const { createServer, loadEnv, runnerImport } = await import('vite');
const given = loadEnv('development', root, '');
/** The moderators among the seeded people. */
process.env.POLICE_IDS = given.POLICE_IDS ?? '["hoa","quan"]';

/** Says what to do when a part can't start, and gives up. */
function explain(port) {
  return (error) => {
    if (error.code === 'EADDRINUSE' || /already in use/.test(error.message)) {
      console.error(
        `Port ${port} is taken. If Vek runs already, open http://localhost:${APP_PORT}. ` +
          `If not, end the program that holds the port (lsof -i :${port} names it) and run npm start again.`,
      );
    } else {
      console.error(error);
    }
    process.exit(1);
  };
}

const { module } = await runnerImport(path.join(root, 'service/service.ts'), {
  root,
  resolve: { tsconfigPaths: true },
});
await module.startService({ port: SERVICE_PORT }).catch(explain(SERVICE_PORT));

const app = await createServer({ configFile: path.join(root, 'vite.config.ts') });
await app.listen().catch(explain(APP_PORT));

for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => process.exit(0));

console.log(`
  Vek runs at http://localhost:${APP_PORT}. Ctrl-C ends it.

  Sign in with one of these numbers and the code ${given.SMS_CODE ?? '123456'}; any other number opens a new account.
    +84 900 000 001  Lan, who has the fullest inbox
    +84 900 000 002  Minh, her friend: for a second browser
    +84 900 000 003  Hoa, moderator
    +84 900 000 004  Sơn, reviewer
    +84 900 000 005  Quân, administrator
`);
