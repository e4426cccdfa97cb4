import { vi } from 'vitest';
import type { AttachOptions, DescriptionOptions, JanusOptions, SendOptions } from './gateway';

/** A fake handle whose phone and gateway are ready at once. Tests play the gateway through `callbacks`. */
class FakeHandle {
  send = vi.fn((_request: SendOptions) => undefined);
  createOffer = vi.fn(({ success }: DescriptionOptions) => success?.({ type: 'offer', sdp: 'own' }));
  createAnswer = vi.fn(({ success }: DescriptionOptions) => success?.({ type: 'answer', sdp: 'own' }));
  handleRemoteJsep = vi.fn();
  muteAudio = vi.fn();
  unmuteAudio = vi.fn();
}

export const gateways: FakeJanusClient[] = [];

/** Replaces the client of the video gateway. */
export class FakeJanusClient {
  options: Partial<JanusOptions> = {};
  readonly handle = new FakeHandle();
  callbacks!: AttachOptions;
  fail!: (reason: string) => void;
  changeLocalCamera = vi.fn(async () => true);
  destroySession = vi.fn(() => this.callbacks?.oncleanup?.());

  openCamera = vi.fn(async () => ({}) as MediaStream);

  constructor(options: Partial<JanusOptions> = {}) {
    this.init(options);
    gateways.push(this);
  }

  init(options: Partial<JanusOptions>): void {
    this.options = options;
  }

  createSession({ success, error }: { success(): void; error(reason: string): void }): void {
    this.fail = error;
    success();
  }

  attach(callbacks: AttachOptions): void {
    this.callbacks = callbacks;
    callbacks.success?.(this.handle as never);
  }

  /** All messages to the plugin so far, without session descriptions. */
  get messages(): object[] {
    return this.handle.send.mock.calls.map(([{ message }]) => message);
  }
}
