/** The app's own sound module. A phone or a build may lack any of its operations. */
export interface SystemSoundModule {
  /** Prepares the sound files of the app by their names, as "button_click.mp3". */
  setup?(fileNames: readonly string[]): void;
  playSound?(sound: { fileName: string; isAlert: boolean }): void;
  configAudio?(...settings: [unknown, unknown, unknown]): void;
  setAudioMode?(mode: unknown): void;
  setAudioSource?(source: unknown): void;
  setAudioUsageAttribute?(usage: unknown): void;
  backupAudioConfiguration?(): void;
  restoreAudioConfiguration?(): void;
  setAudioActive?(active: boolean, notify: boolean): void;
  getCurrentAudioConfiguration?(): Promise<unknown>;
}
