import { useEffect, useState } from 'react';
import { whenIdle } from 'platform/idle';
import { formalizeLocalFileUri } from 'zelto-app-base/model/addresses';
import { MEDIA_TYPE_VIDEO } from 'zelto-app-base/model/domain';
import { isHttpLink } from 'zelto-app-base/model/text';
import { clearCache, getPlayableFile } from './fileCache';

/** A video from one start or stop to the next. */
export interface Run {
  /** A web address or a file of the phone. */
  streamUri?: string;
  stopped: boolean;
}

interface Stream {
  /** What to play; nothing as long as it isn't known whether there is a copy on the phone. */
  uri?: string;
  /** Whether it plays without the network. */
  isLocal: boolean;
  /** If it is a broken copy that is being played, deletes it and goes on with the web address. */
  dropCopy(): boolean;
}

/** Finds the copy of a web address that the phone may have. An answer that comes for an earlier run is none. */
export function useStream(run: Run): Stream {
  const { streamUri, stopped } = run;
  const isOnWeb = isHttpLink(streamUri);
  const [found, setFound] = useState<{ run: Run; uri: string }>();
  useEffect(() => {
    if (!streamUri || !isOnWeb) return undefined;
    let isCurrent = true;
    const find = () =>
      void getPlayableFile({ url: streamUri, type: MEDIA_TYPE_VIDEO }).then((copy) => {
        // a list of videos that don't play has no need to be drawn again
        if (isCurrent && (copy || !stopped)) setFound({ run, uri: formalizeLocalFileUri(copy, true) ?? streamUri });
      });
    const later = stopped ? whenIdle(find) : undefined;
    if (!later) find();
    return () => {
      isCurrent = false;
      later?.remove();
    };
  }, [run, streamUri, stopped, isOnWeb]);

  const foundUri = found?.run === run ? found.uri : undefined;
  const uri = isOnWeb ? foundUri : (formalizeLocalFileUri(streamUri, true) ?? undefined);
  const isLocal = isOnWeb ? foundUri !== undefined && foundUri !== streamUri : true;
  return {
    uri,
    isLocal,
    dropCopy() {
      if (!streamUri || !uri || !isOnWeb || !isLocal) return false;
      const goOn = () => setFound((latest) => (latest?.run === run ? { run, uri: streamUri } : latest));
      clearCache(uri).then(goOn, goOn);
      return true;
    },
  };
}
