// The phone's own camera with sound, for the tests.
import { createRoot } from 'react-dom/client';
import { recorder } from 'platform/audio/recorder';
import { keepOpen, mediaDevices, releaseStream, StreamView, switchCamera } from './index';

declare global {
  // Only var adds a property to the type of globalThis; let and const would not.
  var webrtcTest: {
    stream: MediaStream;
    keepOpen: typeof keepOpen;
    recorder: typeof recorder;
    releaseStream: typeof releaseStream;
    switchCamera: typeof switchCamera;
  };
}

/** Uses the console, since calls from a test count as touches. */
const tell = (what: string) => console.debug(`stream: ${what}`);
const tellSound = () => tell(document.querySelector('video')!.muted ? 'silent' : 'loud');

const stream = await mediaDevices.getUserMedia({ audio: true, video: { facingMode: 'user' } });
const events = { onReadyForDisplay: tellSound, onSoundRefused: () => tell('no sound') };
// Asks for sound from the start, so that the browser's refusal can be tested.
createRoot(document.getElementById('root')!).render(<StreamView {...events} stream={stream} muted={false} style={{ flex: 1 }} />);
// The player listens on the document in the capture phase, and already to pointerup. By the time a
// click bubbles up to the window, the player has unmuted the element, and this tells "loud".
addEventListener('click', tellSound);

globalThis.webrtcTest = { stream, keepOpen, recorder, releaseStream, switchCamera };
