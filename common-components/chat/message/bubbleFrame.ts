import { useEffect, useRef, useState } from 'react';
import type { View } from 'react-native';
import { REPLY_MESSAGE_BUBBLE_COLOR, REPLY_MESSAGE_BUBBLE_COLOR2 } from 'common-components/theme/colors';
import { onWidth } from 'platform/layout';
import { DeviceInfo } from 'zelto-app-base/model/device';
import type { ChatMessage } from 'zelto-app-base/model/records';

/** Most rows are as wide as the one before: they don't have to be drawn twice. */
let lastWidth = 0.8 * DeviceInfo.screenWidth;

/** How wide rows are: as the list that they are in says, or as `frame` is found to be, less its margins. */
export function useRowWidth(given?: number, margins = 0) {
  const frame = useRef<View>(null);
  const [width, setWidth] = useState(lastWidth);
  const isGiven = given !== undefined;
  useEffect(() => {
    if (isGiven) return undefined;
    return onWidth(frame.current, (found) => {
      // a page that is out of sight has none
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
  /** Of the bubble. Replies have colours of their own. */
  backgroundColor?: string;
}

/** What the bubble of a message owes to its place among others. */
export function frameOf({ id, ownerId, repliedThreadId }: ChatMessage, row: Row) {
  const isReply = Boolean(repliedThreadId) && repliedThreadId !== id;
  const replyColor = ownerId === row.userId ? REPLY_MESSAGE_BUBBLE_COLOR2 : REPLY_MESSAGE_BUBBLE_COLOR;
  return {
    isReply,
    backgroundColor: isReply ? replyColor : row.backgroundColor,
    messageWidth: row.width - (row.mergeThreadButtonHidden || repliedThreadId ? 0 : MERGE_BUTTON_WIDTH),
  };
}
