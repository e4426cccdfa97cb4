import { createPlayer, type Player } from 'platform/audio';

interface VoiceListener {
  /** Called when the voice message starts loading. */
  onLoad?(): void;
  onPlay?(): void;
  onProgress?(positionInMs: number): void;
  /** Called when it is paused, or replaced by another one. */
  onPause?(): void;
  onEnd?(): void;
  /** Called when it can't be opened or played on. Playing it again retries. */
  onError?(): void;
}

interface Voice {
  readonly url: string;
  listener: VoiceListener;
  playing: boolean;
  /** Whether it starts as soon as it is loaded. */
  isAwaited: boolean;
  player?: Player;
  progressInterval?: ReturnType<typeof setInterval>;
}

const PROGRESS_INTERVAL = 100;

/** Only one voice message plays at a time. */
let current: Voice | undefined;

function halt(voice: Voice): void {
  clearInterval(voice.progressInterval);
  voice.progressInterval = undefined;
  voice.playing = false;
}

function dropPlayer(voice: Voice): void {
  voice.player?.release();
  voice.player = undefined;
}

function end(voice: Voice, player: Player, isWhole: boolean): void {
  if (voice.player !== player) return;
  halt(voice);
  if (isWhole) player.stop();
  dropPlayer(voice);
  if (isWhole) voice.listener.onEnd?.();
  else voice.listener.onError?.();
}

function start(voice: Voice, player: Player): void {
  const report = (seconds: number) => {
    if (voice.playing && voice.player === player) voice.listener.onProgress?.(seconds * 1000);
  };
  voice.playing = true;
  voice.progressInterval = setInterval(() => player.getCurrentTime(report), PROGRESS_INTERVAL);
  player.setVolume(1);
  player.play(
    (isWhole) => end(voice, player, isWhole),
    () => pauseVoice(voice),
  );
  voice.listener.onPlay?.();
}

function load(voice: Voice): void {
  voice.listener.onLoad?.();
  const player = createPlayer(voice.url, undefined, (error) => {
    if (voice.player !== player) return;
    if (error) end(voice, player, false);
    // a second press may have started it while it was loading
    else if (voice.isAwaited && !voice.playing) start(voice, player);
  });
  voice.player = player;
}

/** Opens, starts or resumes the voice message. From then on, only the latest caller is notified. */
export function playVoice({ url, ...listener }: { url: string } & VoiceListener): void {
  if (current?.url !== url) {
    if (current) releaseVoice(current);
    current = { url, listener, playing: false, isAwaited: true };
  }
  const voice = current;
  voice.isAwaited = true;
  const earlier = voice.listener;
  voice.listener = listener;
  if (!voice.player) load(voice);
  else if (!voice.playing) start(voice, voice.player);
  else if (earlier.onPlay !== listener.onPlay) {
    earlier.onPause?.();
    listener.onPlay?.();
  }
}

/** Without a URL, pauses any voice message. */
export function pauseVoice({ url }: { url?: string } = {}): void {
  if (!current || (url && current.url !== url)) return;
  current.isAwaited = false;
  if (!current.playing) return;
  current.player?.pause();
  halt(current);
  current.listener.onPause?.();
}

export function releaseVoice({ url }: { url: string }): void {
  if (current?.url !== url) return;
  const voice = current;
  current = undefined;
  voice.listener.onPause?.();
  if (voice.playing) voice.player?.stop();
  halt(voice);
  dropPlayer(voice);
}
