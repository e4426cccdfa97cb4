import { subscription, type Subscription } from 'platform/subscription';
import { onAppState } from 'platform/system';
import { openMedia } from './microphone';

/** Returns the connections' senders of the stream's tracks. */
type Senders = () => readonly RTCRtpSender[];

const released = new WeakSet<MediaStream>();

/** Stops camera and microphone. Removing a track before stopping it would leave the camera on. */
export function releaseStream(stream: MediaStream): void {
  released.add(stream);
  for (const track of stream.getTracks()) {
    track.stop();
    stream.removeTrack(track);
  }
}

/** Replaces a track in the stream and in its senders. */
async function replaceTrack(stream: MediaStream, senders: Senders, old: MediaStreamTrack, wanted: MediaStreamConstraints) {
  // phones can open only one camera at a time
  old.stop();
  const opened = await openMedia(wanted);
  // meanwhile, the stream may have ended or the track may have been replaced
  if (released.has(stream) || !stream.getTracks().includes(old)) return releaseStream(opened);
  const [next] = opened.getTracks();
  next!.enabled = old.enabled;
  stream.removeTrack(old);
  stream.addTrack(next!);
  await Promise.all(senders().map((sender) => sender.track === old && sender.replaceTrack(next!)));
}

/** The camera on the other side or, if cameras don't report their side, the next one. */
async function findOtherCamera(camera: MediaStreamTrack): Promise<MediaTrackConstraints | undefined> {
  const { facingMode, deviceId } = camera.getSettings();
  if (facingMode) return { facingMode: { exact: facingMode === 'user' ? 'environment' : 'user' } };
  const cameras = (await navigator.mediaDevices.enumerateDevices()).filter(({ kind }) => kind === 'videoinput');
  const next = cameras[(cameras.findIndex((other) => other.deviceId === deviceId) + 1) % cameras.length];
  return next && next.deviceId !== deviceId ? { deviceId: { exact: next.deviceId } } : undefined;
}

const switching = new WeakSet<MediaStream>();

/** Switches to the phone's other camera if there is one. Returns whether it was switched. */
export async function switchCamera(stream: MediaStream, senders: Senders): Promise<boolean> {
  const [camera] = stream.getVideoTracks();
  if (!camera || switching.has(stream)) return false;
  switching.add(stream);
  try {
    const other = await findOtherCamera(camera);
    if (!other) return false;
    const { facingMode, deviceId } = camera.getSettings();
    try {
      await replaceTrack(stream, senders, camera, { video: other });
      return !released.has(stream);
    } catch {
      await replaceTrack(stream, senders, camera, { video: facingMode ? { facingMode } : { deviceId } });
      return false;
    }
  } catch {
    return false;
  } finally {
    switching.delete(stream);
  }
}

/** In ms. If a phone takes a device away only briefly, it returns it by itself. */
const TIME_TO_RECOVER = 1000;

/** Phones take camera and microphone away during a call. This opens them again when the user returns to the app. */
export function keepOpen(stream: MediaStream, senders: Senders): Subscription {
  let timer: ReturnType<typeof setTimeout> | undefined;

  function reopen(): void {
    for (const track of stream.getTracks()) {
      if ((track.readyState === 'live' && !track.muted) || switching.has(stream)) continue;
      const { facingMode, deviceId } = track.getSettings();
      const wanted = track.kind === 'audio' ? { audio: true } : { video: facingMode ? { facingMode } : { deviceId } };
      // the phone may still be using it; try again the next time
      replaceTrack(stream, senders, track, wanted).catch(() => undefined);
    }
  }

  const returns = onAppState((state) => {
    clearTimeout(timer);
    if (state === 'active') timer = setTimeout(reopen, TIME_TO_RECOVER);
  });
  return subscription(() => {
    clearTimeout(timer);
    returns.remove();
  });
}
