import { useEffect, useMemo, useState } from 'react';
import { useSelector } from 'react-redux';
import { useOperation } from 'common-components/registries';
import { whenIdle } from 'platform/idle';
import type { MediaInfo } from 'zelto-app-base/media/state';
import { getMediaLink, limitShape, withMediaCode } from 'zelto-app-base/model/attachments';
import { MEDIA_PROVIDER_YOUTUBE, MEDIA_STATUS_PROCESSING_ERROR, TIME_MIN, TIME_SEC } from 'zelto-app-base/model/domain';
import type { Attachment } from 'zelto-app-base/model/records';
import type { RootState } from 'zelto-app-base/store/types';

interface Playable {
  /** Undefined until known. */
  address?: string;
  coverUrl?: string;
  /** Width divided by height. */
  ratio?: number;
}

export interface Medium extends Playable {
  /** The attachment, with a media code if its address contains one. */
  source: Attachment;
  /** Identifies the medium at its service. */
  link?: string;
  /** Key of the media information in the store. */
  key?: string;
  info?: MediaInfo;
}

/** Media from a media service are played from the address that it returns, all others from their own. */
function resolve({ mediaCode, url, coverUrl, ...attachment }: Attachment, info: MediaInfo | undefined): Playable {
  const shape = attachment.ratio || (mediaCode && info?.ratio);
  const ratio = shape ? limitShape(shape) : undefined;
  if (!mediaCode) return { address: url, coverUrl, ratio };
  return {
    address: info?.formats?.[0]?.url,
    coverUrl: coverUrl || info?.coverUrl || undefined,
    ratio,
  };
}

/** Websites get no streams from YouTube, so these videos play in YouTube's own player. */
export const hasNoStreams = ({ provider }: Attachment, info: MediaInfo | undefined) =>
  (provider ?? info?.provider) === MEDIA_PROVIDER_YOUTUBE && !info?.error && info?.formats?.length === 0;

/**
 * Asks until there is an answer, less and less often. The first request waits until the page is idle, so that fast
 * scrolling causes none.
 */
function useQuestion({ source: { id, type }, link }: Medium, isOpen: boolean): void {
  const getMediaInfo = useOperation('getMediaInfo');
  useEffect(() => {
    if (!isOpen || !link) return undefined;
    const ask = () => void getMediaInfo({ id, link, type });
    const first = whenIdle(ask);
    let timer: ReturnType<typeof setTimeout>;
    const askAfter = (pause: number) => {
      timer = setTimeout(() => {
        ask();
        askAfter(Math.min(2 * pause, TIME_MIN));
      }, pause);
    };
    askAfter(3 * TIME_SEC);
    return () => {
      first.remove();
      clearTimeout(timer);
    };
  }, [isOpen, id, link, type, getMediaInfo]);
}

/** Finds out how to play an attachment. */
export function useMedium(attachment: Attachment): Medium {
  const source = useMemo(() => withMediaCode(attachment), [attachment]);
  const { mediaCode, id, url } = source;
  const key = mediaCode ?? id ?? url;
  const info = useSelector((state: RootState) => (key ? state.mediaState.mediaMap.get(key) : undefined));

  // keep a known address, even if the information about the medium changes or disappears
  const of = `${mediaCode} ${url}`;
  const [found, setFound] = useState(() => ({ of, ...resolve(source, info) }));
  const playable = found.of === of && found.address ? found : { of, ...resolve(source, info) };
  if (playable !== found && playable.address) setFound(playable);

  const { address, coverUrl, ratio } = playable;
  const medium = { address, coverUrl, ratio, source, key, info, link: getMediaLink(source) };
  const isHopeless = info?.status === MEDIA_STATUS_PROCESSING_ERROR || hasNoStreams(source, info);
  useQuestion(medium, !address && !isHopeless);
  return medium;
}
