/*
 * Shows one in-app banner at a time, fed by a form in the store and moved by the handle it
 * registers. The form is filled before slideIn runs, so a render with `isIn` set finds content and
 * copies it into `shown`. On dismissal the form is cleared straight away, while `shown` keeps the
 * card drawn until the slide out has ended. Pressing the card dismisses the banner and then opens
 * the matching screen.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { BORDER } from 'common-components/theme/colors';
import { NOTIFICATION_HEIGHT } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Draggable, type DraggableHandle } from 'platform/draggable';
import { ReadOut } from 'platform/readOut';
import { cssLength } from 'platform/styles';
import { useTypingWithin } from 'platform/typing';
import { FORM_TOP_NOTIFICATION, getForm } from 'zelto-app-base/forms/selectors';
import { DeviceInfo } from 'zelto-app-base/model/device';
import {
  NOTIFICATION_ACTION_CHAT,
  NOTIFICATION_ACTION_HOT_FEED,
  NOTIFICATION_ACTION_NOTIFY,
  NOTIFICATION_TYPE_CHAT_CAM,
} from 'zelto-app-base/model/notifications';
import { seenNotifications } from 'zelto-app-base/notifications/operations';
import type { Dispatch, RootState, ThunkAction } from 'zelto-app-base/store/types';
import { registerBanner } from './bannerHandle';
import { ChatNotificationContent } from './ChatNotificationContent';
import { CommentNotificationContent } from './CommentNotificationContent';
import { HotPostNotificationContent } from './HotPostNotificationContent';
import { LivecamNotificationContent } from './LivecamNotificationContent';
import { openConversation, openDetail, openLivecam } from './openers';
import { dismissTopNotification, type TopNotificationForm } from './operations';

/**
 * Partial because the form is an empty object while nothing is announced, so check
 * `notificationType` before trusting the other fields.
 */
const selectForm = (state: RootState) => getForm(FORM_TOP_NOTIFICATION, null, state) as Partial<TopNotificationForm>;

function Content({ form }: { form: TopNotificationForm }) {
  const dispatch = useDispatch<Dispatch>();
  // Dismissing first also cancels the pending timer and clears the form, so neither outlives the
  // move to the next screen.
  function leaveFor(open: ThunkAction<void>) {
    dispatch(dismissTopNotification());
    dispatch(open);
  }
  switch (form.notificationType) {
    case NOTIFICATION_ACTION_NOTIFY:
      return (
        <CommentNotificationContent
          content={form}
          onPress={(id, targetCommentId, contentType) => {
            // Without an id there is no list item to mark as seen, but the post still opens.
            if (form.id) void dispatch(seenNotifications([form.id]));
            leaveFor(openDetail({ id, targetCommentId, contentType }));
          }}
        />
      );
    case NOTIFICATION_ACTION_HOT_FEED:
      return <HotPostNotificationContent {...form} onPress={(id) => leaveFor(openDetail({ id }))} />;
    case NOTIFICATION_ACTION_CHAT:
      return (
        <ChatNotificationContent
          content={form}
          onPress={(conversationId, topicId) => leaveFor(openConversation({ conversationId, topicId }))}
        />
      );
    case NOTIFICATION_TYPE_CHAT_CAM:
      return (
        <LivecamNotificationContent
          {...form}
          onPress={(streamerId) => leaveFor(openLivecam({ streamerId }))}
          onEnd={() => dispatch(dismissTopNotification())}
        />
      );
  }
}

const HIDE = { id: 'hide', x: 0, y: -NOTIFICATION_HEIGHT };
const SHOW = { id: 'show', x: 0, y: 0 };
/**
 * The same array serves as snap points and for looking up the index, so the two can't disagree: 0
 * is hidden, 1 is shown.
 */
const PLACES = [HIDE, SHOW];

/** Banner above the open screen that announces what happens elsewhere in the app. It hides while the user is typing. */
export function TopNotification() {
  const form = useSelector(selectForm);
  const [isIn, setIn] = useState(false);
  /** Keeps the content visible while the banner slides out. */
  const [shown, setShown] = useState<TopNotificationForm>();
  // Setting state during render makes React render again at once. The comparison with `shown` ends
  // this after one extra pass.
  if (isIn && form.notificationType && form !== shown) setShown(form as TopNotificationForm);
  // registerBanner returns its own undo function, which React runs on unmount.
  useEffect(() => registerBanner({ slideIn: () => setIn(true), slideOut: () => setIn(false) }), []);
  // the form is cleared when the session ends
  if (isIn && !form.notificationType) setIn(false);

  const isTyping = useTypingWithin(isIn ? NOTIFICATION_HEIGHT : 0);
  const banner = useRef<DraggableHandle>(null);
  // Typing changes only the target place and leaves `isIn` set, so the banner returns when typing
  // stops.
  const index = PLACES.indexOf(isIn && !isTyping ? SHOW : HIDE);
  // Depends on `isIn` too: a banner dismissed during typing keeps index 0, yet needs another snap
  // request.
  useEffect(() => banner.current?.snapTo({ index }), [index, isIn]);

  // Dragging towards HIDE counts as dismissal. Arriving there drops the content only if `isIn` is
  // false, because a banner hidden by typing still needs it.
  return (
    <Draggable
      ref={banner}
      snapPoints={PLACES}
      verticalOnly
      style={styles.place}
      onDrag={({ target }) => target?.id === HIDE.id && setIn(false)}
      onSnap={({ id }) => id === HIDE.id && !isIn && setShown(undefined)}
    >
      <ReadOut subject={isIn ? shown : undefined}>
        {shown ? (
          <View style={styles.card}>
            <Content form={shown} />
          </View>
        ) : null}
      </ReadOut>
    </Draggable>
  );
}

const styles = StyleSheet.create({
  place: {
    position: 'absolute',
    // on iPhones the card extends under the status bar
    top: DeviceInfo.isIos ? 0 : cssLength('env(safe-area-inset-top, 0px)'),
    left: 0,
    right: 0,
    height: NOTIFICATION_HEIGHT,
    maxWidth: DeviceInfo.screenWidth,
    marginHorizontal: 'auto',
    paddingBottom: 8,
  },
  card: {
    ...FLATTEN_STYLES.shadow5,
    flex: 1,
    backgroundColor: 'white',
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: BORDER,
  },
});
