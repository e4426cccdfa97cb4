/** Those that are open, whoever opened them. */
const open = new Set<MediaStreamTrack>();

function findOpen(): MediaStreamTrack | undefined {
  for (const track of open) if (track.readyState === 'ended') open.delete(track);
  return Array.from(open).find((track) => !track.muted);
}

/**
 * Opens camera and microphone, each if it is asked for. Whoever needs the microphone while it is open gets a copy of its
 * sound: an iPhone that opens it a second time silences whoever had it first.
 */
export async function openMedia({ audio, video }: MediaStreamConstraints): Promise<MediaStream> {
  const { mediaDevices } = navigator;
  // pages that don't come over https have none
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
