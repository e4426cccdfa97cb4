// Several pages of the app may be open at a time, and each knows only its own work.
import { holdPage } from './frontPage';
import { storeChanges } from './storage';

const CHANNEL = 'pages';

/** For work that ends with its page, as an upload does: until then other pages know by this name that it is under way. */
export async function runInPage<Result>(name: string, run: () => Promise<Result>): Promise<Result> {
  const hold = holdPage();
  try {
    return await (navigator.locks?.request(name, { mode: 'shared' }, run) ?? run());
  } finally {
    // another page may be in front by now, and this one stores only as long as it is held
    await storeChanges();
    hold.remove();
  }
}

/** Settles once no page runs this, at once if none does. */
export async function whenEnded(name: string): Promise<void> {
  await navigator.locks?.request(name, () => undefined);
}

let channel: BroadcastChannel | undefined;

function getChannel(): BroadcastChannel | undefined {
  if ('BroadcastChannel' in globalThis) channel ??= new BroadcastChannel(CHANNEL);
  return channel;
}

export function tellOtherPages(message: object): void {
  getChannel()?.postMessage(message);
}

/** There is one listener, which takes the place of the one before. */
export function listenToOtherPages<Message>(listener: (message: Message) => void): void {
  const opened = getChannel();
  if (opened) opened.onmessage = ({ data }: MessageEvent<Message>) => listener(data);
}
