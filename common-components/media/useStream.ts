import { useEffect, useState } from 'react';
import { whenIdle } from 'platform/idle';
import { formalizeLocalFileUri } from 'zelto-app-base/model/addresses';
import { MEDIA_TYPE_VIDEO } from 'zelto-app-base/model/domain';
import { isHttpLink } from 'zelto-app-base/model/text';
import { clearCache, getPlayableFile } from './fileCache';

/** The state of a video between two starts or stops. */
export interface Run {
  /** A web address or a local file. */
  streamUri?: string;
  stopped: boolean;
}

interface Stream {
  /** The address to play. Undefined until it is known whether the phone has a copy. */
  uri?: string;
  /** Whether it plays without the network. */
  isLocal: boolean;
  /** If a broken copy is being played, deletes it and continues with the web address. Returns whether it did. */
  dropCopy(): boolean;
}

/** Looks for a copy of the video on the phone. Ignores late results for an earlier run. */
export function useStream(run: Run): Stream {
  const { streamUri, stopped } = run;
  const isOnWeb = isHttpLink(streamUri);
  const [found, setFound] = useState<{ run: Run; uri: string }>();
  useEffect(() => {
    if (!streamUri || !isOnWeb) return undefined;
    let isCurrent = true;
    const find = () =>
      void getPlayableFile({ url: streamUri, type: MEDIA_TYPE_VIDEO }).then((copy) => {
        // don't redraw stopped videos without a copy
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
