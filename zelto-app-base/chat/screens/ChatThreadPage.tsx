/*
 * Shows a single thread on a screen of its own and keeps the native top bar in step with it. The
 * static options build the first bar from the props; later changes go through updateTopBar, which
 * merges a newly built bar into the open screen. Two things trigger that: a new topic colour from
 * the edit dialog, and ThreadView reporting that the thread has ended or is open again. The class
 * keeps the colour and the ended state in plain fields, since they affect the bar and not what
 * render returns.
 */
import { useEffect, useEffectEvent } from 'react';
import { useSelector } from 'react-redux';
import { Navigation, type Options, type TopBarOptions } from 'platform/navigation';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { editChatTopic } from 'zelto-app-base/chat/pickers/asking';
import type { ChatMessageSource } from 'zelto-app-base/model/records';
import { TOP_BAR_EDIT_TOPIC_BUTTON_ID } from 'zelto-app-base/model/screenNames';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { zeltoIconMap } from 'zelto-app-base/navigation/iconMap';
import { createChatThreadTopbar, PORTRAIT_LAYOUT } from 'zelto-app-base/navigation/options';
import type { RootState } from 'zelto-app-base/store/types';
import { commonSentences } from 'zelto-app-base/strings/common';
import { ChatView, type ChatViewProps } from './ChatView';
import { EndedConversation, useConversationEnd } from './EndedConversation';

interface ChatThreadPageProps {
  conversationId: string;
  /**
   * When set, the top bar gets an edit button, and deleting the topic ends the screen.
   */
  topicId?: string;
  /** The message whose replies are shown. */
  repliedThreadId?: string;
  /** The topic's colour when the screen was opened. */
  tintColor?: string;
  /** Where the chat was opened from. */
  source?: ChatMessageSource;
  /** Whether to open the keyboard at once. */
  autoFocus?: boolean;
}

interface ThreadViewProps extends ChatViewProps {
  /** Called when the user can no longer take part, or can again. */
  onEnd(isOver: boolean): void;
}

function ThreadView({ onEnd, ...props }: ThreadViewProps) {
  // The props of the screen carry no conversation type, so it is read from the store. It is
  // undefined until the conversation is known there.
  const conversationType = useSelector(
    (state: RootState) => selectConversations(state)?.get(props.conversationId)?.conversationType,
  );
  const end = useConversationEnd(props.conversationId, props.topicId);
  const isOver = Boolean(end);
  // The effect event lets the effect call the latest onEnd without listing it as a dependency. The
  // effect therefore runs on mount and when isOver changes, not when a new callback is passed.
  const tell = useEffectEvent(onEnd);
  useEffect(() => tell(isOver), [isOver]);
  return end ? <EndedConversation reason={end} /> : <ChatView {...props} conversationType={conversationType} />;
}

/**
 * Builds the complete bar for both the first options and later merges, so the two can't drift
 * apart. The edit button needs a topic that is still open; a reply thread without a topic gets an
 * empty button list.
 */
function createTopBar({ conversationId, topicId, tintColor, source }: ChatThreadPageProps, isOver = false): TopBarOptions {
  const passProps = { conversationId, topicId, tintColor, source };
  const editButton = {
    id: TOP_BAR_EDIT_TOPIC_BUTTON_ID,
    icon: zeltoIconMap.edit,
    accessibilityLabel: commonSentences.editTopic,
  };
  return {
    ...createChatThreadTopbar(tintColor),
    title: { component: { name: 'ChatScreenTitle', alignment: 'fill', passProps } },
    rightButtons: topicId && !isOver ? [editButton] : [],
  };
}

/** One topic of a conversation, or the replies to one of its messages. */
export class ChatThreadPage extends BaseScreen<ChatThreadPageProps> {
  static options = (props: ChatThreadPageProps): Options => ({ layout: PORTRAIT_LAYOUT, topBar: createTopBar(props) });

  /** The colour currently used in the top bar. */
  private tintColor = this.props.tintColor;

  private isOver = false;

  private updateTopBar(): void {
    // The field has to follow the spread, or the colour from the props would win and undo an edit.
    const topBar = createTopBar({ ...this.props, tintColor: this.tintColor }, this.isOver);
    Navigation.mergeOptions(this.props.componentId, { topBar });
  }

  private async editTopic(): Promise<void> {
    const { conversationId, topicId } = this.props;
    const tintColor = (await editChatTopic({ conversationId, topicId }))?.color;
    // No result, a result without a colour and an unchanged colour all leave the bar as it is.
    if (!tintColor || tintColor === this.tintColor) return;
    this.tintColor = tintColor;
    this.updateTopBar();
  }

  private readonly followEnd = (isOver: boolean): void => {
    // ThreadView also reports on mount. That first false equals the initial value, so an open
    // thread causes no needless merge.
    if (isOver === this.isOver) return;
    this.isOver = isOver;
    this.updateTopBar();
  };

  override navigationButtonPressed({ buttonId }: { buttonId: string }): void {
    if (buttonId === TOP_BAR_EDIT_TOPIC_BUTTON_ID && this.props.topicId) void this.editTopic();
  }

  override render() {
    const { componentId, conversationId, topicId, repliedThreadId, source, autoFocus } = this.props;
    return (
      <ThreadView
        {...{ conversationId, topicId, repliedThreadId, source, autoFocus }}
        active={this.isAppeared()}
        routeKey={componentId}
        onEnd={this.followEnd}
      />
    );
  }
}
