import { TIME_SEC } from 'zelto-app-base/model/domain';

interface Monitor {
  numberOfMonitors: number;
  /** Number of views that want sound. */
  numberOfListeners: number;
}

/** The views of each stream, including those that have just closed. */
const monitors = new Map<string, Monitor>();

export const chatCamViewerMonitorToString = (): ReadonlyMap<string, Monitor> => monitors;

/** How long a stream continues without a view, because it may be moving from one window to another. */
const RELEASE_DELAY = TIME_SEC;

interface View {
  /** Whether this view wants sound. */
  isHeard: boolean;
  /** Turns the sound on or off for all views of the stream. */
  setSound(isOn: boolean): void;
  /** Ends the stream. */
  close(): void;
}

/**
 * Registers a view of a stream and returns a function that removes it. The stream plays sound while at least one view
 * wants it, and ends a moment after its last view was removed.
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
