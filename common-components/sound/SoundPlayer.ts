/*
 * Plays the app's short sounds by name and passes audio settings on to the native sound module.
 * Most sounds go straight to that module and stay silent where it is missing, while two touch
 * sounds then use players that are created on first use and kept. Voice messages are handled
 * elsewhere and only exposed here. The folder of the sounds is set on import, before any player
 * can be created here.
 */
import { sounds } from 'common-components/res/sounds';
import { APP_SOUNDS, createPlayer, setSoundFolder, SystemSoundModule, type Player } from 'platform/audio';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { pauseVoice, playVoice, releaseVoice } from './voice';

setSoundFolder(sounds);

/** The app's sounds with their file extensions on iOS. On Android, all are mp3 files. */
const SOUND_EFFECTS = {
  react_vop: 'aiff',
  post_ok: 'aiff',
  button_click: 'aiff',
  message_sent: 'aiff',
  message_light: 'aiff',
  message_hard: 'aiff',
  message_knock: 'aiff',
  message_seen: 'm4a',
  ptt_start: 'm4a',
  ptt_stop: 'm4a',
  ptt_cancel: 'm4a',
  dating_love_effect: 'm4a',
  dating_matched: 'm4a',
  sound_pull_down: 'aiff',
  sound_refresh: 'aiff',
};

type SoundEffect = keyof typeof SOUND_EFFECTS;

/**
 * For example, `button_click` becomes "button_click.aiff" on iOS and "button_click.mp3" elsewhere.
 */
const fileNameOf = (sound: SoundEffect) => `${sound}.${DeviceInfo.isIos ? SOUND_EFFECTS[sound] : 'mp3'}`;

function play(sound: SoundEffect, isAlert = false): void {
  SystemSoundModule?.playSound?.({ fileName: fileNameOf(sound), isAlert });
}

const fallbackPlayers = new Map<SoundEffect, Player>();

/** Touch sounds work even without the app's own sound module. */
function playAlways(sound: SoundEffect): void {
  if (SystemSoundModule) return play(sound);
  const kept = fallbackPlayers.get(sound);
  if (kept) return kept.play();
  // The callback has to run after `createPlayer` has returned: it uses `player`, and a deletion
  // before the `set` below would have no effect. Deleting a failed player lets the next press try
  // again.
  const player = createPlayer(fileNameOf(sound), APP_SOUNDS, (error) => {
    if (error) fallbackPlayers.delete(sound);
    else player.play();
  });
  // Stored before it has loaded, so that a quick second press finds this player instead of
  // creating another.
  fallbackPlayers.set(sound, player);
}

export const SoundPlayer = {
  setup: () => SystemSoundModule?.setup?.((Object.keys(SOUND_EFFECTS) as SoundEffect[]).map(fileNameOf)),
  playReactSound: () => play('react_vop'),
  postOk: () => play('post_ok'),
  playButtonClick: () => playAlways('button_click'),
  playChatLight: () => play('message_light'),
  playChatHard: () => play('message_hard', true),
  playChatKnock: () => play('message_knock', true),
  playChatSent: () => playAlways('message_sent'),
  playMessageSeen: () => play('message_seen'),
  playLivecamNotification: () => play('message_seen'),
  playPullDown: () => play('sound_pull_down'),
  playRefresh: () => play('sound_refresh'),
  playPttStart: () => play('ptt_start'),
  playPttStop: () => play('ptt_stop'),
  playPttCancel: () => play('ptt_cancel'),
  playVoice,
  pauseVoice,
  releaseVoice,
};

/**
 * Like the functions below, does nothing if the module or this method of it is missing, so callers
 * needn't check the platform.
 */
export function configAudio(...settings: [unknown, unknown, unknown]): void {
  SystemSoundModule?.configAudio?.(...settings);
}

export function setAndroidAudioMode(mode: unknown): void {
  SystemSoundModule?.setAudioMode?.(mode);
}

export function setAudioSource(source: unknown): void {
  SystemSoundModule?.setAudioSource?.(source);
}

export function setAudioUsageAttribute(usage: unknown): void {
  SystemSoundModule?.setAudioUsageAttribute?.(usage);
}

export function backupAudioConfiguration(): void {
  SystemSoundModule?.backupAudioConfiguration?.();
}

export function restoreAudioConfiguration(): void {
  SystemSoundModule?.restoreAudioConfiguration?.();
}

export function setAudioActive(active: boolean, notify = true): void {
  SystemSoundModule?.setAudioActive?.(active, notify);
}

/** Null if the phone has no such configuration. */
export async function getCurrentAudioConfiguration(): Promise<unknown> {
  return (await SystemSoundModule?.getCurrentAudioConfiguration?.()) ?? null;
}
