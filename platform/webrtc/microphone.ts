/** All open microphone tracks. */
const open = new Set<MediaStreamTrack>();

function findOpen(): MediaStreamTrack | undefined {
  for (const track of open) if (track.readyState === 'ended') open.delete(track);
  return Array.from(open).find((track) => !track.muted);
}

/**
 * Opens camera or microphone or both. If the microphone is already open, the new stream gets a copy of its track, since
 * opening it again on an iPhone would silence the first one.
 */
export async function openMedia({ audio, video }: MediaStreamConstraints): Promise<MediaStream> {
  const { mediaDevices } = navigator;
  // undefined in pages without https
  if (!mediaDevices) throw new DOMException('Camera and microphone need a secure page', 'NotSupportedError');
  if (!audio || !findOpen()) return remember(await mediaDevices.getUserMedia({ audio, video }));
  const stream = video ? await mediaDevices.getUserMedia({ video }) : new MediaStream();
  try {
    const sound = findOpen()?.clone() ?? (await mediaDevices.getUserMedia({ audio })).getAudioTracks()[0]!;
    sound.enabled = true;
    stream.addTrack(sound);
    return remember(stream);
  } catch (failure) {
    for (const track of stream.getTracks()) track.stop();
    throw failure;
  }
}

function remember(stream: MediaStream): MediaStream {
  for (const track of stream.getTracks()) if (track.kind === 'audio') open.add(track);
  return stream;
}
