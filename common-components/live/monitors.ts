import { TIME_SEC } from 'zelto-app-base/model/domain';

interface Monitor {
  numberOfMonitors: number;
  /** How many of them are there to be heard. */
  numberOfListeners: number;
}

/** The views of each stream: those that watch it on screen, and those that have gone just now. */
const monitors = new Map<string, Monitor>();

export const chatCamViewerMonitorToString = (): ReadonlyMap<string, Monitor> => monitors;

/** How long a stream goes on without anybody to see it: it may be on its way from one window to another. */
const RELEASE_DELAY = TIME_SEC;

interface View {
  /** Whether the user is to hear the stream here. */
  isHeard: boolean;
  /** Turns the sound on that all views of the stream share, or off. */
  setSound(isOn: boolean): void;
  /** Ends the stream. */
  close(): void;
}

/**
 * Counts a view of a stream until the function that it gives back is called. The stream sounds while one of its views is to
 * be heard, and ends a moment after the last of them.
 */
export function addMonitor(streamerId: string, { isHeard, setSound, close }: View): () => void {
  const monitor = monitors.get(streamerId) ?? { numberOfMonitors: 0, numberOfListeners: 0 };
  monitors.set(streamerId, monitor);
  monitor.numberOfMonitors += 1;
  if (isHeard) monitor.numberOfListeners += 1;
  if (isHeard || !monitor.numberOfListeners) setSound(isHeard);
  return () => {
    setTimeout(() => {
      monitor.numberOfMonitors -= 1;
      if (isHeard) monitor.numberOfListeners -= 1;
      if (!monitor.numberOfMonitors) {
        monitors.delete(streamerId);
        close();
      } else if (isHeard && !monitor.numberOfListeners) {
        setSound(false);
      }
    }, RELEASE_DELAY);
  };
}
