/** The app's own sound module. Each function may be missing on some phones or in some builds. */
export interface SystemSoundModule {
  /** Loads the app's sound files, given by names such as "button_click.mp3". */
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
