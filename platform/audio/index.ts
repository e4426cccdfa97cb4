export { setSoundFolder, SystemSoundModule } from './effects';
export { APP_SOUNDS, createPlayer, type Player } from './player';

/** Does nothing, since browsers choose microphone and speaker themselves. */
export async function useMicAndSpeakerMode(_input?: string, _output?: string): Promise<void> {}
