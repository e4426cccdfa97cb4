// Several pages of the app may be open at the same time, and each knows only its own work.
import { holdPage } from './frontPage';

const CHANNEL = 'pages';

/**
 * For work that ends with the page, such as an upload. Meanwhile, other pages can find out by this name that it is
 * running.
 */
export async function runInPage<Result>(name: string, run: () => Promise<Result>): Promise<Result> {
  const hold = holdPage();
  try {
    return await (navigator.locks?.request(name, { mode: 'shared' }, run) ?? run());
  } finally {
    hold.remove();
  }
}

/** Resolves as soon as no page runs work with this name. */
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

/** There is only one listener; a new one replaces it. */
export function listenToOtherPages<Message>(listener: (message: Message) => void): void {
  const opened = getChannel();
  if (opened) opened.onmessage = ({ data }: MessageEvent<Message>) => listener(data);
}
