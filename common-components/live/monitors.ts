import { TIME_SEC } from 'zelto-app-base/model/domain';

/** How many views show each stream: those that watch it on screen, and those that have gone just now. */
const monitors = new Map<string, { numberOfMonitors: number }>();

export const chatCamViewerMonitorToString = (): ReadonlyMap<string, { numberOfMonitors: number }> => monitors;

/** How long a stream goes on without anybody to see it: it may be on its way from one window to another. */
const RELEASE_DELAY = TIME_SEC;

/** Counts a view of a stream until the function that it gives back is called. `close` ends the stream after the last one. */
export function addMonitor(streamerId: string, close: () => void): () => void {
  const monitor = monitors.get(streamerId) ?? { numberOfMonitors: 0 };
  monitors.set(streamerId, monitor);
  monitor.numberOfMonitors += 1;
  return () => {
    setTimeout(() => {
      monitor.numberOfMonitors -= 1;
      if (monitor.numberOfMonitors > 0) return;
      monitors.delete(streamerId);
      close();
    }, RELEASE_DELAY);
  };
}
