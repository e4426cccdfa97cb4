// A phone with WebKit, the engine of all iPhone browsers, controlled through WebDriver, since Playwright can't control
// Debian's WebKit.
//
// It doesn't support live video, touch events and everything that depends on them (pulling, pinching, momentum,
// snapping), the on-screen keyboard, the notch and push messages. Its recorder loses the end of a voice note.
import { type ChildProcess, spawn, type SpawnOptions } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdtempSync, rmSync } from 'node:fs';
import { createServer, type AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { createInterface } from 'node:readline';
import { vi } from 'vitest';

const DRIVER = '/usr/bin/WebKitWebDriver';
const SIZE = { width: 393, height: 851 };
const USER_AGENT =
  'Mozilla/5.0 (iPhone; CPU iPhone OS 18_6 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) ' +
  'Version/18.6 Mobile/15E148 Safari/604.1';

/** The longest time to wait for something, in ms. */
const PATIENCE = 30_000;

/** Repeats `look` until it returns something, and resolves to that. */
export function waitFor<T>(look: () => Promise<T>, failure: string): Promise<NonNullable<T>> {
  const find = async () => {
    const found = await look();
    if (!found) throw new Error(failure);
    return found;
  };
  return vi.waitFor(find, { timeout: PATIENCE, interval: 100 });
}

/** Ends a program together with this one, even if this one is killed. */
const BOUND = ['/usr/bin/setpriv', '--pdeathsig', 'TERM'] as const;

function start(args: string[], options: SpawnOptions): ChildProcess {
  const [command, ...bound] = BOUND;
  return spawn(command, [...bound, ...args], options);
}

/**
 * The screen has the size of the phone, so that the pointer is always above the window. Otherwise the window would lose
 * the focus.
 */
async function startScreen() {
  const size = `${SIZE.width}x${SIZE.height}x24`;
  const screen = start(['Xvfb', '-displayfd', '3', '-screen', '0', size, '-nolisten', 'tcp'], {
    stdio: ['ignore', 'ignore', 'ignore', 'pipe'],
  });
  const failure = once(screen, 'exit').then(() => Promise.reject(new Error('Xvfb did not start')));
  const [display] = await Promise.race([once(screen.stdio[3]!, 'data'), failure]);
  return { screen, display: `:${String(display).trim()}` };
}

async function findFreePort(): Promise<number> {
  const server = createServer().listen(0, '127.0.0.1');
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  server.close();
  return port;
}

/**
 * WebKit's messages about calls that were interrupted when a page ended, and about elements that are measured one frame
 * later.
 */
const HARMLESS = ['due to access control checks', 'ResizeObserver loop completed'];

/**
 * Returns a function for sending WebDriver commands, the errors of the pages, and a function that closes the browser.
 */
async function startBrowser(firstScript: string) {
  if (!existsSync(DRIVER)) throw new Error('WebKit is missing: npm test installs it on Debian, as root');
  const { screen, display } = await startScreen();
  const port = await findFreePort();
  const home = mkdtempSync(path.join(tmpdir(), 'webkit-phone-'));
  const driver = start([DRIVER, `--port=${port}`], {
    stdio: ['ignore', 'ignore', 'pipe'],
    env: {
      ...process.env,
      DISPLAY: display,
      GDK_BACKEND: 'x11',
      HOME: home,
      XDG_RUNTIME_DIR: home,
      LANG: 'C.UTF-8',
      TZ: 'Asia/Ho_Chi_Minh',
      PHONE: JSON.stringify({ ...SIZE, userAgent: USER_AGENT, firstScript }),
    },
  });
  const errors: string[] = [];
  createInterface(driver.stderr!).on('line', (line) => {
    if (line.includes('CONSOLE JS ERROR') && !HARMLESS.some((text) => line.includes(text))) errors.push(line);
  });

  // sent after the browser has ended too, since it writes to the same stream
  const ended = once(driver, 'close');
  async function close() {
    driver.kill();
    await ended;
    screen.kill();
    rmSync(home, { recursive: true });
  }

  async function ask(method: string, command: string, body?: object) {
    const response = await fetch(`http://127.0.0.1:${port}${command}`, {
      method,
      body: body && JSON.stringify(body),
      signal: AbortSignal.timeout(2 * PATIENCE),
    });
    const { value } = await response.json();
    if (!response.ok) throw new Error(`${command}: ${value.error}: ${value.message}`);
    return value;
  }

  try {
    await waitFor(() => ask('GET', '/status').catch(() => undefined), 'WebKitWebDriver did not start');
    const [binary, ...bound] = BOUND;
    const args = [...bound, '/usr/bin/python3', path.join(import.meta.dirname, 'window.py')];
    const capabilities = { alwaysMatch: { 'webkitgtk:browserOptions': { binary, args } } };
    const { sessionId } = await ask('POST', '/session', { capabilities });
    const send = (method: string, command: string, body?: object) => ask(method, `/session/${sessionId}${command}`, body);
    return { send, errors, close };
  } catch (error) {
    await close();
    throw new Error('WebKit did not start', { cause: error });
  }
}

declare global {
  var askingInput: HTMLInputElement | undefined;
}

/**
 * Runs in every page before its own scripts. Stores the field that opens a file dialog, since WebDriver would cancel
 * the dialog.
 */
function catchFileDialogs() {
  const { click } = HTMLInputElement.prototype;
  HTMLInputElement.prototype.click = function catchDialog() {
    if (this.type === 'file') globalThis.askingInput = this;
    else click.call(this);
  };
}

interface Found {
  x: number;
  y: number;
  text: string;
}

/** Runs in the page. Finds a visible element by role and name, and prefers a complete match of the name. */
function locate(role: string, name: string): Found | undefined {
  const selectors: Record<string, string> = {
    button: 'button, [role=button]',
    heading: 'h1, h2, h3, [role=heading]',
    img: 'img, [role=img]',
    text: 'body *',
    textbox: 'input:not([type=file]), textarea, [role=textbox]',
  };
  const found: (Found & { isWhole: boolean })[] = [];
  for (const element of document.querySelectorAll(selectors[role] ?? `[role=${role}]`)) {
    const { value, alt, placeholder } = element as Partial<HTMLInputElement>;
    const text = (placeholder === undefined ? element.textContent : value) ?? '';
    const itsName = (role !== 'text' && (element.ariaLabel || alt || placeholder)) || text.trim();
    if (!itsName.includes(name) || element.closest('[inert]')) continue;
    // ignore elements around the one with the text
    if (role === 'text' && Array.from(element.children).some((child) => child.textContent?.includes(name))) continue;
    const { left, top, width, height } = element.getBoundingClientRect();
    const place = { x: Math.round(left + width / 2), y: Math.round(top + height / 2) };
    const touched = document.elementFromPoint(place.x, place.y);
    const isInSight = touched && (element.contains(touched) || touched.contains(element));
    if (isInSight) found.push({ ...place, text, isWhole: itsName === name });
  }
  return found.find(({ isWhole }) => isWhole) ?? found[0];
}

const pause = (duration: number) => ({ type: 'pause', duration });
const moveTo = ({ x, y }: Found) => ({ type: 'pointerMove', duration: 0, x, y });
const DOWN = { type: 'pointerDown', button: 0 };
const UP = { type: 'pointerUp', button: 0 };

export type Phone = Awaited<ReturnType<typeof openPhone>>;

/** Opens a URL on a new phone. `firstScript` runs in every page before the page's own scripts. */
export async function openPhone(address: string, firstScript: string) {
  const { send, errors, close } = await startBrowser(`(${catchFileDialogs})();${firstScript}`);
  const act = (type: string, ...actions: object[]) => send('POST', '/actions', { actions: [{ type, id: type, actions }] });

  /** Runs a function in the page. */
  const run = <Args extends unknown[], Result>(script: (...args: Args) => Result, ...args: Args): Promise<Result> =>
    send('POST', '/execute/sync', { script: `return (${script})(...arguments)`, args });

  /** Waits until an element is visible and doesn't move. Resolves to its centre and text. */
  function find(role: string, name = ''): Promise<Found> {
    let last: Found | undefined;
    return waitFor(async () => {
      const before = last;
      last = await run(locate, role, name);
      return last && last.x === before?.x && last.y === before.y ? last : undefined;
    }, `There is no ${role} "${name}" in sight`);
  }

  /** Presses an element without releasing it. Uses a mouse, since this WebDriver can't send touches. */
  async function press(role: string, name: string): Promise<void> {
    await act('pointer', moveTo(await find(role, name)), DOWN, pause(50));
  }
  const lift = () => act('pointer', UP);

  await send('POST', '/url', { url: address });
  return {
    errors,
    run,
    find,
    press,
    lift,
    async tap(role: string, name: string): Promise<void> {
      await press(role, name);
      await lift();
    },
    /** Types into the focused field. */
    async type(text: string): Promise<void> {
      const strokes = Array.from(text, (value) => [{ type: 'keyDown', value }, { type: 'keyUp', value }, pause(20)]);
      await act('key', ...strokes.flat());
    },
    /** Selects a file in the file dialog that the page has opened. */
    async pickFile(file: string): Promise<void> {
      const input = await waitFor(() => run(() => globalThis.askingInput), 'The page asks for no file');
      const [id] = Object.values(input);
      await send('POST', `/element/${id}/value`, { text: path.resolve(file) });
    },
    reload: () => send('POST', '/refresh', {}),
    close,
  };
}
