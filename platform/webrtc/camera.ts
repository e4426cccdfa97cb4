import { subscription, type Subscription } from 'platform/subscription';
import { onAppState } from 'platform/system';
import { openMedia } from './microphone';

/** What sends the tracks of a stream. */
type Senders = () => readonly RTCRtpSender[];

const released = new WeakSet<MediaStream>();

/** Turns off what the stream has open. A track that is removed before it is stopped would leave the camera on. */
export function releaseStream(stream: MediaStream): void {
  released.add(stream);
  for (const track of stream.getTracks()) {
    track.stop();
    stream.removeTrack(track);
  }
}

/** Puts a track in another's place, in the stream and where it is sent. */
async function replaceTrack(stream: MediaStream, senders: Senders, old: MediaStreamTrack, wanted: MediaStreamConstraints) {
  // phones open only one camera at a time
  old.stop();
  const opened = await openMedia(wanted);
  // meanwhile the stream may have ended, or somebody else may have replaced the track
  if (released.has(stream) || !stream.getTracks().includes(old)) return releaseStream(opened);
  const [next] = opened.getTracks();
  next!.enabled = old.enabled;
  stream.removeTrack(old);
  stream.addTrack(next!);
  await Promise.all(senders().map((sender) => sender.track === old && sender.replaceTrack(next!)));
}

/** The camera that looks the other way or, where cameras don't say which way they look, the next one. */
async function findOtherCamera(camera: MediaStreamTrack): Promise<MediaTrackConstraints | undefined> {
  const { facingMode, deviceId } = camera.getSettings();
  if (facingMode) return { facingMode: { exact: facingMode === 'user' ? 'environment' : 'user' } };
  const cameras = (await navigator.mediaDevices.enumerateDevices()).filter(({ kind }) => kind === 'videoinput');
  const next = cameras[(cameras.findIndex((other) => other.deviceId === deviceId) + 1) % cameras.length];
  return next && next.deviceId !== deviceId ? { deviceId: { exact: next.deviceId } } : undefined;
}

const switching = new WeakSet<MediaStream>();

/** Goes on with the other camera of the phone, or with the same one if there is no other. Tells whether it has changed. */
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

/** A phone gives back by itself what it took away for a moment; in ms. */
const TIME_TO_RECOVER = 1000;

/** Phones take camera and microphone away for a call: opens them again when the user comes back to the app. */
export function keepOpen(stream: MediaStream, senders: Senders): Subscription {
  let timer: ReturnType<typeof setTimeout> | undefined;

  function reopen(): void {
    for (const track of stream.getTracks()) {
      if ((track.readyState === 'live' && !track.muted) || switching.has(stream)) continue;
      const { facingMode, deviceId } = track.getSettings();
      const wanted = track.kind === 'audio' ? { audio: true } : { video: facingMode ? { facingMode } : { deviceId } };
      // the phone may still need it: the next return tries again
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
