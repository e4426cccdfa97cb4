// `npm start`: installs everything necessary, and starts the local service and the app. `npm start -- --phone` makes
// both available to phones in the network.
import { adviseOnGateway, installPackages } from './install.mjs';

const isForPhones = process.argv.includes('--phone');

installPackages();
/**
 * A static import would be resolved before installPackages runs, so serve.mjs is loaded only here,
 * once the packages it may need are installed.
 */
const { serve } = await import('./serve.mjs');
const { page, phonePages, noLiveVideo } = await serve({ isForPhones });
// Ending through process.exit gives Ctrl-C the exit code 0 and runs the handlers of the exit
// event, which the default reaction to a signal would skip.
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => process.exit(0));

/**
 * Two addresses are joined to "A or B". An empty list joins to an empty string, so the text in
 * brackets takes its place.
 */
const phoneHint = phonePages
  ? `On a phone in the same network open ${phonePages.inNetwork.join(' or ') || '(this computer is in no network)'}
  and go on past the warning: the certificate is this computer's own. Anybody in the network can do the same.`
  : 'To open it on a phone in the same network, start it with: npm start -- --phone';

/**
 * noLiveVideo is both the flag and the reason: it is printed if adviseOnGateway has no advice.
 */
const liveVideoHint = noLiveVideo
  ? `Nobody can go live here. ${adviseOnGateway() ?? noLiveVideo}`
  : 'Live video works: go live in one browser and watch in another.';

console.log(`
  Vek runs at ${page} Ctrl-C ends it.
  ${phoneHint}
  All components side by side: ${page}gallery.html
  ${liveVideoHint}

  Sign in with one of these numbers and the code ${process.env.SMS_CODE ?? '123456'}; any other number opens a new account.
    +84 900 000 001  Lan, who has the fullest inbox
    +84 900 000 002  Minh, her friend: for a second browser
    +84 900 000 003  Hoa, moderator
    +84 900 000 004  Sơn, reviewer
    +84 900 000 005  Quân, administrator
`);
