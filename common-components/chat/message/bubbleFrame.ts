import { useEffect, useRef, useState } from 'react';
import type { View } from 'react-native';
import { REPLY_MESSAGE_BUBBLE_COLOR, REPLY_MESSAGE_BUBBLE_COLOR2 } from 'common-components/theme/colors';
import { onWidth } from 'platform/layout';
import { DeviceInfo } from 'zelto-app-base/model/device';
import type { ChatMessage } from 'zelto-app-base/model/records';

/** Most rows have the same width as the last one, so starting with it avoids drawing twice. */
let lastWidth = 0.8 * DeviceInfo.screenWidth;

/** Width of the rows: given by the list, or measured from `frame` without its margins. */
export function useRowWidth(given?: number, margins = 0) {
  const frame = useRef<View>(null);
  const [width, setWidth] = useState(lastWidth);
  const isGiven = given !== undefined;
  useEffect(() => {
    if (isGiven) return undefined;
    return onWidth(frame.current, (found) => {
      // hidden pages have no width
      if (!found) return;
      lastWidth = found - margins;
      setWidth(lastWidth);
    });
  }, [isGiven, margins]);
  return { frame, width: given ?? width };
}

const MERGE_BUTTON_WIDTH = 48;

interface Row {
  userId?: string | null;
  width: number;
  mergeThreadButtonHidden?: boolean;
  /** Colour of the message. Replies have their own colours. */
  backgroundColor?: string;
}

/** Style of a message that depends on its position in the list. */
export function frameOf({ id, ownerId, repliedThreadId }: ChatMessage, row: Row) {
  const isReply = Boolean(repliedThreadId) && repliedThreadId !== id;
  const replyColor = ownerId === row.userId ? REPLY_MESSAGE_BUBBLE_COLOR2 : REPLY_MESSAGE_BUBBLE_COLOR;
  return {
    isReply,
    backgroundColor: isReply ? replyColor : row.backgroundColor,
    messageWidth: row.width - (row.mergeThreadButtonHidden || repliedThreadId ? 0 : MERGE_BUTTON_WIDTH),
  };
}
