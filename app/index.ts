/*
 * Configures the app base, then starts the app in the root element and fades out the splash once a
 * screen has appeared.
 */
import './firstFrame';
import { endStart } from 'platform/failedStarts';
import { Navigation, start } from 'platform/navigation';
import { restartWhenReplaced } from 'platform/updates';
import 'zelto-app-base/shell/setup';
import { setAppBaseConfigs } from 'zelto-app-base/shell/configuration';
import { configuration } from './configuration';

setAppBaseConfigs(configuration);
restartWhenReplaced();

const splash = document.getElementById('splash')!;
/**
 * The listener removes itself, so later screens don't end the start again.
 */
const firstScreen = Navigation.onAppeared(() => {
  firstScreen.remove();
  endStart();
  splash.animate({ opacity: 0 }, { duration: 200, fill: 'forwards' }).onfinish = () => splash.remove();
});

start(document.getElementById('root')!);
