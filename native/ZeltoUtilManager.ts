/** The phone's setting for rotating the screen, and whether it is upright now. */
export interface AutoRotateSetting {
  portrait: boolean;
  autoRotate: boolean;
}

/** The app's own module for system functions. Each function may be missing on some phones or in some builds. */
export interface ZeltoUtilManagerModule {
  prepareAudioVolumeChange?(): void;
  fixAppWindows?(): void;
  isAutoRotate?(): Promise<AutoRotateSetting>;
  setImmersive?(on: boolean): void;
  minimizeApp?(): void;
  openPermissionSettings?(): void;
  isAutoStartChecked?(): Promise<boolean>;
  openAutoStartList?(): void;
}
