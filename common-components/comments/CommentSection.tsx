/*
 * Combines a comment list with the bar for writing, and keeps the two from covering each other.
 * Signed-in users get the input, others an invitation to log in, and neither appears if the caller
 * hides the bar. The measured height of the input becomes the bottom margin of the list. A press
 * on "Reply" in the list comes back here, where it opens the keyboard and scrolls the comment into
 * view.
 */
import { Suspense, useCallback, useImperativeHandle, useRef, useState, type Ref } from 'react';
import { View } from 'react-native';
import { useSelector } from 'react-redux';
import { MARGIN_V } from 'common-components/theme/dimensions';
import { BOTTOM_BAR_SHADOW, FULL_FLEX } from 'common-components/theme/styles';
import { keyboardOpened } from 'platform/keyboard';
import { measure, type Measured } from 'platform/layout';
import { lazyPart } from 'platform/scripts';
import { COMMENT_MAX_LENGTH } from 'zelto-app-base/model/appConstants';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { isLogin } from 'zelto-app-base/session/selectors';
import { commonLabels } from 'zelto-app-base/strings/common';
import type { CommentInputHandle, CommentInputProps } from './CommentInput';
import { CommentList, type CommentListHandle, type CommentListProps } from './CommentList';
import { LoginToComment } from './LoginToComment';

export interface CommentSectionHandle extends CommentListHandle {
  /** Opens the keyboard for a reply, and scrolls the comment just above it. */
  onReplyComment(commentId: string, frame: Measured): Promise<void>;
}

type InputSettings = Pick<CommentInputProps, 'maxLength' | 'onToolbarHeightChange' | 'onEditing' | 'onEndEditing'>;

/**
 * The caller can't set onReplyCommentPress, because the section handles that press itself.
 */
export interface CommentSectionProps extends Omit<CommentListProps, 'ref' | 'onReplyCommentPress'>, InputSettings {
  /** Whether to hide the input bar. */
  commentInputHidden?: boolean;
  /** Whether touching the comments closes the keyboard. */
  dismissKeyboardOnTouch?: boolean;
  ref?: Ref<CommentSectionHandle>;
}

/** Loaded later, because it isn't needed for reading comments. */
const CommentInput = lazyPart(() => import('./CommentInput').then((module) => module.CommentInput));
/** Height of the empty input bar, until it has been measured. */
const BAR_HEIGHT = 53;

/** A list of comments with the input bar below. */
export function CommentSection(props: CommentSectionProps) {
  const { commentInputHidden, dismissKeyboardOnTouch, maxLength = COMMENT_MAX_LENGTH, style, ref, ...others } = props;
  // Takes out the callbacks meant for the bar, so that rest holds only props of the list.
  const { onToolbarHeightChange, onEditing, onEndEditing, ...rest } = others;
  const { threadId, routeKey } = rest;
  const isSignedIn = useSelector(isLogin);
  const list = useRef<CommentListHandle>(null);
  const input = useRef<CommentInputHandle>(null);
  const bar = useRef<View>(null);
  const [barHeight, setBarHeight] = useState(BAR_HEIGHT);
  const hasInput = isSignedIn && !commentInputHidden;

  // Scrolls by the distance between the lower edge of the comment and the upper edge of the bar,
  // plus a small gap. A comment at 500 with height 80 and a bar at 400 give 500 + 80 - 400 = 180.
  // If the comment is already higher up, the distance is negative and the list scrolls back.
  const reply = useCallback(async (_commentId: string, { pageY, height }: Measured) => {
    input.current?.focus();
    await keyboardOpened();
    // Measured only now, because the open keyboard has moved the bar. Without a bar there is no
    // place, and the list stays where it is.
    const place = await measure(bar.current);
    if (place) list.current?.scrollMore(pageY + height - place.pageY + MARGIN_V / 2);
  }, []);
  // The calls go through list.current at the time of the call, so they do nothing while the list
  // isn't there.
  useImperativeHandle(ref, () => ({
    scrollMore: (dy) => list.current?.scrollMore(dy),
    scrollToOffset: (target) => list.current?.scrollToOffset(target),
    scrollToComment: (...ids) => list.current?.scrollToComment(...ids),
    onRequestOpenReactionSelector: (request) => list.current?.onRequestOpenReactionSelector(request),
    onReplyComment: reply,
  }));
  return (
    <View style={FULL_FLEX}>
      <CommentList
        {...rest}
        ref={list}
        style={[style, hasInput && { marginBottom: barHeight }]}
        onReplyCommentPress={reply}
        onTouchStart={dismissKeyboardOnTouch ? () => input.current?.blur() : undefined}
      />
      {hasInput ? (
        <Suspense>
          <CommentInput
            key={threadId}
            ref={input}
            id={threadId}
            accessoryRef={bar}
            routeKey={routeKey}
            hintStrings={[commonLabels.writeYourComment]}
            maxHeight={DeviceInfo.screenHeight / 5}
            maxLength={maxLength}
            animatedAppearance={false}
            style={BOTTOM_BAR_SHADOW}
            onToolbarHeightChange={(height) => {
              // The input can grow while the user writes. The margin of the list follows, so the
              // last comment stays reachable, and the caller learns the same height.
              setBarHeight(height);
              onToolbarHeightChange?.(height);
            }}
            onEditing={onEditing}
            onEndEditing={onEndEditing}
          />
        </Suspense>
      ) : null}
      {isSignedIn || commentInputHidden ? null : <LoginToComment onHeightChange={onToolbarHeightChange} />}
    </View>
  );
}
