import { useEffect, useMemo, useState } from 'react';
import { useSelector } from 'react-redux';
import { useOperation } from 'common-components/registries';
import { whenIdle } from 'platform/idle';
import type { MediaInfo } from 'zelto-app-base/media/state';
import { getMediaLink, limitShape, withMediaCode } from 'zelto-app-base/model/attachments';
import { MEDIA_PROVIDER_YOUTUBE, MEDIA_STATUS_PROCESSING_ERROR, TIME_SEC } from 'zelto-app-base/model/domain';
import type { Attachment } from 'zelto-app-base/model/records';
import type { RootState } from 'zelto-app-base/store/types';

interface Playable {
  /** Absent until it is known. */
  address?: string;
  coverUrl?: string;
  /** Width by height. */
  ratio?: number;
}

export interface Medium extends Playable {
  /** The attachment, with its media code where its address tells one. */
  source: Attachment;
  /** Names the medium to the service that holds it. */
  link?: string;
  /** The key of what is known of it. */
  key?: string;
  info?: MediaInfo;
}

/** What a media service holds is played from the address that it gives, everything else from its own. */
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

/** YouTube tells pages of no streams: its videos play in its own player. */
export const hasNoStreams = ({ provider }: Attachment, info: MediaInfo | undefined) =>
  (provider ?? info?.provider) === MEDIA_PROVIDER_YOUTUBE && !info?.error && info?.formats?.length === 0;

/** Asks until there is an answer: first once the page is idle, so that rows which fly by cost nothing. */
function useQuestion({ source: { id, type }, link }: Medium, isOpen: boolean): void {
  const getMediaInfo = useOperation('getMediaInfo');
  useEffect(() => {
    if (!isOpen || !link) return undefined;
    const ask = () => void getMediaInfo({ id, link, type });
    const first = whenIdle(ask);
    const timer = setInterval(ask, 3 * TIME_SEC);
    return () => {
      first.remove();
      clearInterval(timer);
    };
  }, [isOpen, id, link, type, getMediaInfo]);
}

/** Finds out where the medium of an attachment is played from. */
export function useMedium(attachment: Attachment): Medium {
  const source = useMemo(() => withMediaCode(attachment), [attachment]);
  const { mediaCode, id, url } = source;
  const key = mediaCode ?? id ?? url;
  const info = useSelector((state: RootState) => (key ? state.mediaState.mediaMap.get(key) : undefined));

  // an address that was found stays, though what is known of the medium may change or go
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
