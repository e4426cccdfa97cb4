import { useEffect, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { StyleSheet } from 'react-native';
import { writeFile } from 'platform/files';
import { Video, type VideoProps } from './index';

declare global {
  var videoTest: {
    /** Can be set before this script runs, for a video that starts without a touch. */
    first?: VideoProps;
    /** Replaces the current videos. */
    show(videos: VideoProps[]): void;
    writeFile: typeof writeFile;
  };
}

const test = Object.assign((globalThis.videoTest ??= {} as typeof globalThis.videoTest), { writeFile });

/** Uses the console, since calls from a test count as touches. */
const tell = (what: string) => console.debug(`video: ${what}`);

function Frame() {
  const [videos, show] = useState(test.first ? [test.first] : []);
  useEffect(() => {
    test.show = show;
  }, []);
  return videos.map((video, index) => (
    <Video
      key={index}
      {...video}
      style={StyleSheet.absoluteFill}
      onLoad={({ duration }) => tell(`loaded ${duration} s`)}
      onProgress={({ currentTime }) =>
        tell(`${Math.floor(currentTime)} ${document.querySelector('video')?.muted ? 'silent' : 'loud'}`)
      }
      onEnd={() => tell('ended')}
      onError={({ error }) => tell(`error ${error.code}`)}
      onSoundRefused={() => tell('no sound')}
      onHalt={() => tell('halted')}
    />
  ));
}
createRoot(document.getElementById('root')!).render(<Frame />);
