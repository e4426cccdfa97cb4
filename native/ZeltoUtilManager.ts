/** The phone's own setting: whether the screen turns with the phone, and whether it stands upright now. */
export interface AutoRotateSetting {
  portrait: boolean;
  autoRotate: boolean;
}

/** The app's own module of phone utilities. A phone or a build may lack any of its operations. */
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
