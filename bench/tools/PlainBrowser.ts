import { spawn } from 'node:child_process';
import type { Readable, Writable } from 'node:stream';

interface Answer {
  id?: number;
  result?: Record<string, unknown>;
  error?: { message: string };
}

type Send = (method: string, parameters?: object) => Promise<Record<string, unknown>>;

export interface Tab {
  send: Send;
  close(): Promise<void>;
}

/**
 * A browser for measuring how pages start. Playwright watches the console of each page. The browser then compiles all
 * scripts again instead of using the code that it has kept, which takes half a second on a slow phone.
 */
export class PlainBrowser {
  private readonly process;
  private readonly waiting = new Map<number, (answer: Answer) => void>();
  private lastId = 0;

  constructor(executablePath: string, profile: string) {
    const options = ['--headless=new', '--no-sandbox', '--no-first-run', '--remote-debugging-pipe', `--user-data-dir=${profile}`];
    // the browser reads commands from the fourth stream and writes answers to the fifth
    this.process = spawn(executablePath, options, { stdio: ['ignore', 'ignore', 'ignore', 'pipe', 'pipe'] });
    let rest = '';
    (this.process.stdio[4] as Readable).setEncoding('utf8').on('data', (text: string) => {
      const answers = (rest + text).split('\0');
      rest = answers.pop()!;
      for (const answer of answers.map((one) => JSON.parse(one) as Answer)) this.waiting.get(answer.id ?? 0)?.(answer);
    });
  }

  private async send(method: string, params: object, sessionId?: string): Promise<Record<string, unknown>> {
    const id = (this.lastId += 1);
    const answer = await new Promise<Answer>((resolve) => {
      this.waiting.set(id, resolve);
      (this.process.stdio[3] as Writable).write(`${JSON.stringify({ id, method, params, sessionId })}\0`);
    });
    this.waiting.delete(id);
    if (answer.error) throw new Error(`${method}: ${answer.error.message}`);
    return answer.result ?? {};
  }

  async openTab(): Promise<Tab> {
    const { targetId } = await this.send('Target.createTarget', { url: 'about:blank' });
    const { sessionId } = await this.send('Target.attachToTarget', { targetId, flatten: true });
    return {
      send: (method, parameters = {}) => this.send(method, parameters, sessionId as string),
      close: async () => void (await this.send('Target.closeTarget', { targetId })),
    };
  }

  async close(): Promise<void> {
    const ended = new Promise((resolve) => this.process.once('exit', resolve));
    await this.send('Browser.close', {});
    await ended;
  }
}
