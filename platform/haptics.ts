type HapticKind = 'impactLight' | 'impactMedium' | 'notificationSuccess';

interface HapticOptions {
  enableVibrateFallback?: boolean;
  ignoreAndroidSystemSettings?: boolean;
}

const PULSES: Record<HapticKind, number[]> = {
  impactLight: [10],
  impactMedium: [20],
  notificationSuccess: [20, 60, 30],
};

function buzz(pulses: number[]): void {
  navigator.vibrate?.(pulses);
}

/** Browsers support only short vibrations, and follow the phone's settings by themselves. */
export function trigger(kind: HapticKind, _options?: HapticOptions): void {
  buzz(PULSES[kind]);
}

/** Patterns start with a pause, as on phones. Browsers expect the first vibration, so the pause is removed. */
export function vibrate(pattern: number | number[]): void {
  buzz(typeof pattern === 'number' ? [pattern] : pattern.slice(1));
}
