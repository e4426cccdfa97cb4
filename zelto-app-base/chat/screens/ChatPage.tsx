/*
 * Hosts one chat as a screen and ties outside effects to its visibility. Appearing refreshes the
 * messages, starts regular presence reports, may hide the partner's video balloon and may schedule
 * the room rules; disappearing undoes this. The appearing step can run several times in a row
 * without a pause between, so each part of it either clears its old timer or checks what it has
 * already done. Drawing is left to ChatPages, with a plain error view if that fails.
 */
import { createRef } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { getBalloon } from 'common-components/live/balloons';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H_LARGE, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import type { Options } from 'platform/navigation';
import { isRooms } from 'zelto-app-base/chat/conversations/model/predicates';
import { selectChatcamAutoplayMode, selectPartnerId, selectTopicColor } from 'zelto-app-base/chat/conversations/selectors';
import { showRoomRules } from 'zelto-app-base/chat/openers';
import { changeConversationStatus } from 'zelto-app-base/chat/sending/attention';
import { isOn } from 'zelto-app-base/live/model/presence';
import { openChatcamBalloon } from 'zelto-app-base/live/openers';
import { selectChatCamStreamMap } from 'zelto-app-base/live/selectors';
import { CONVERSATION_ACTIVE_INTERVAL } from 'zelto-app-base/model/appConstants';
import { DeviceInfo } from 'zelto-app-base/model/device';
import type { ConversationType } from 'zelto-app-base/model/domain';
import type { ChatMessageSource } from 'zelto-app-base/model/records';
import { CHAT_PAGE } from 'zelto-app-base/model/screenNames';
import { CHAT_CAM_STREAM_MODE_CHATCAM } from 'zelto-app-base/model/streams';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { createConversationOptionButton, PORTRAIT_LAYOUT, VISIBLE_TOP_BAR } from 'zelto-app-base/navigation/options';
import { pop } from 'zelto-app-base/navigation/presentation';
import { store } from 'zelto-app-base/store/store';
import { commonLabels } from 'zelto-app-base/strings/common';
import { isDoneRoomWarning } from 'zelto-app-base/tutorials/selectors';
import { ChatPages } from './ChatPages';
import type { ChatViewHandle } from './ChatView';

interface ChatPageProps {
  conversationId: string;
  /** As known when the chat was opened. */
  conversationType?: ConversationType;
  topicId?: string;
  repliedThreadId?: string;
  /** The message to scroll to. */
  targetMessageId?: string;
  /** Where the chat was opened from. */
  source?: ChatMessageSource;
}

interface ChatPageState {
  /** Message of the error that the page failed to render with. */
  uiError?: string;
}

/** Shows the room for a moment before the rules, in ms. */
const RULES_DELAY = 600;

/** A private conversation, a group or a room. */
export class ChatPage extends BaseScreen<ChatPageProps, ChatPageState> {
  /**
   * Works from the props alone, because the navigation bar is described without an instance of the
   * page.
   */
  static options = (props: ChatPageProps & { componentId: string }): Options => {
    const { conversationId, conversationType, topicId, targetMessageId, source, componentId } = props;
    const screen = { screen: CHAT_PAGE, conversationId, conversationType };
    return {
      layout: PORTRAIT_LAYOUT,
      topBar: {
        ...VISIBLE_TOP_BAR,
        title: {
          component: {
            name: 'ChatScreenTitle',
            alignment: 'fill',
            passProps: { conversationId, conversationType, topicId, targetMessageId, source },
          },
        },
        rightButtons: [createConversationOptionButton({ conversationId, screenComponentId: componentId, source: screen })],
      },
    };
  };

  /**
   * React calls this when something below the page throws while rendering. The returned state
   * switches render to the error view, so the user can still leave.
   */
  static getDerivedStateFromError(failure: unknown): ChatPageState {
    return { uiError: String(failure) };
  }

  override state: ChatPageState = {};

  /**
   * Lets onResume reach into the message view. It is empty until the view has mounted, and in the
   * error view.
   */
  private readonly view = createRef<ChatViewHandle>();
  /** Reports to the service regularly that the user has the conversation open. */
  private presence?: ReturnType<typeof setInterval>;

  /** The partner whose video balloon was hidden. */
  private streamerId?: string;

  /**
   * Set by showRules and cleared by endPresence, so the rules can't open over another screen after
   * the user has left.
   */
  private rulesTimer?: ReturnType<typeof setTimeout>;
  /**
   * Kept for this page only; a chat that is opened anew starts without it.
   */
  private hasSeenRules = false;

  /** Shows the rules until the user has accepted them. After closing them the user gets a moment to leave the room. */
  private showRules(): void {
    // Comes before the checks, so that a second appearance replaces a waiting timer and the rules
    // open only once.
    clearTimeout(this.rulesTimer);
    if (!isRooms(this.props.conversationType) || isDoneRoomWarning(store.getState())) return;
    // On iOS the rules come without a delay the first time. Later times, and each time on other
    // platforms, they wait 600 ms.
    const delay = DeviceInfo.isIos && !this.hasSeenRules ? 0 : RULES_DELAY;
    this.rulesTimer = setTimeout(() => {
      this.hasSeenRules = true;
      store.dispatch(showRoomRules());
    }, delay);
  }

  private reportPresence(isActive: boolean): void {
    void store.dispatch(changeConversationStatus(this.props.conversationId, isActive));
  }

  /**
   * Called on pause and again on destroy. The first call clears presence, so the second one sends
   * no further report.
   */
  private endPresence(): void {
    // Stands before the check, because the rules may be waiting whether or not presence is being
    // reported.
    clearTimeout(this.rulesTimer);
    if (!this.presence) return;
    clearInterval(this.presence);
    this.presence = undefined;
    this.reportPresence(false);
  }

  /** Hides the partner's video balloon if their video plays behind the messages. */
  private takeOverBalloon(): void {
    const { conversationId } = this.props;
    const partnerId = selectPartnerId(store.getState(), conversationId);
    const balloon = getBalloon(partnerId);
    const isChatcam = selectChatCamStreamMap(store.getState()).get(partnerId ?? '')?.streamMode === CHAT_CAM_STREAM_MODE_CHATCAM;
    // The balloon stays if there is none for this partner, if their stream isn't of the chatcam
    // mode, or if autoplay is off for this conversation.
    if (!balloon || !isChatcam || selectChatcamAutoplayMode(store.getState(), conversationId) === 'off') return;
    // Remembered so that leaving the chat brings back only a balloon that this page has hidden.
    this.streamerId = partnerId;
    balloon.dismiss();
  }

  private giveBalloonBack(): void {
    const { streamerId } = this;
    // Forgotten before anything else, so that a second pause doesn't open the balloon twice and
    // the next visit can hide it again.
    this.streamerId = undefined;
    const stream = selectChatCamStreamMap(store.getState()).get(streamerId ?? '');
    // Looked up again on leaving, since the stream may have ended or changed its mode during the
    // visit.
    const isPlaying = stream?.alive && isOn(stream) && stream.streamMode === CHAT_CAM_STREAM_MODE_CHATCAM;
    if (isPlaying) void store.dispatch(openChatcamBalloon({ streamerId, initialPosition: 'bottom' }));
  }

  override onResume(): void {
    this.view.current?.refreshNewMessages();
    // The page may appear again without a pause, for example when a modal closes. Without this,
    // the old timer would go on beside the new one and nothing could stop it.
    clearInterval(this.presence);
    // The timer fires only after its first full interval, so the first report is sent by hand.
    this.reportPresence(true);
    this.presence = setInterval(() => this.reportPresence(true), CONVERSATION_ACTIVE_INTERVAL);
    // While a hidden balloon is remembered, a repeated appearance leaves it alone.
    if (!this.streamerId) this.takeOverBalloon();
    this.showRules();
  }

  override onPause(): void {
    this.endPresence();
    this.giveBalloonBack();
  }

  /**
   * Covers a page that is removed without having disappeared first; after a normal pause there is
   * nothing left to end.
   */
  override onDestroy(): void {
    this.endPresence();
  }

  /**
   * The narrowest place wins: a reply thread before its topic, a topic before its conversation.
   * Two topics of one conversation thus count as different screens.
   */
  override getUniqueScreenId(): string {
    const { conversationId, topicId, repliedThreadId } = this.props;
    return repliedThreadId || topicId || conversationId;
  }

  /**
   * A topic with a color tints the status bar; without one the default of the base screen applies.
   */
  override getStatusBarBackgroundColor(): string {
    return selectTopicColor(store.getState(), this.props.topicId) ?? super.getStatusBarBackgroundColor();
  }

  override render() {
    const { componentId, conversationId, conversationType, topicId, source } = this.props;
    const { uiError } = this.state;
    // Compared with undefined rather than tested for truth, because a thrown empty string gives an
    // empty message and must still lead to the error view.
    if (uiError === undefined) {
      return (
        <ChatPages
          {...{ componentId, conversationId, conversationType, topicId, source }}
          active={this.isAppeared()}
          view={this.view}
        />
      );
    }
    return (
      <View style={styles.failure}>
        <Text style={styles.failureText}>{uiError}</Text>
        <BorderedButton text={commonLabels.close} onPress={() => pop(componentId)} />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  failure: {
    ...FLATTEN_STYLES.fullFlexCenterAll,
    rowGap: 2 * MARGIN_V,
    paddingHorizontal: MARGIN_H_LARGE,
    backgroundColor: 'white',
  },
  failureText: { ...FLATTEN_STYLES.captionText, color: TEXT_BLACK_SECONDARY, textAlign: 'center' },
});
