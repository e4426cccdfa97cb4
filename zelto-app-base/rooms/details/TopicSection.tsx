/*
 * Shows the topics of a conversation as a section: a heading with their number, a row for creating
 * a topic if the user may do so, and the topic rows, cut short until the user asks for all. Topic
 * ids come from a hook and each row selects its own colour by id, while permissions are read from
 * the conversation handed down. Pressing a topic, or creating one, leads to the same chat thread
 * screen.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { MoreButton } from 'common-components/buttons/MoreButton';
import { NewTopicButton } from 'common-components/chat/topics/NewTopicButton';
import { useTopicIds } from 'common-components/chat/topics/useTopicIds';
import { AppIcon } from 'common-components/icons/AppIcon';
import { Ionicons } from 'common-components/icons/iconSets';
import { TEXT_BLACK_HINT_DISABLE, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FULL_FLEX } from 'common-components/theme/styles';
import { TopicLabel } from 'common-components/topics/TopicLabel';
import { Touchable } from 'common-components/touch/Touchable';
import { showOptions } from 'zelto-app-base/alerts/options';
import { hasConversationPermission } from 'zelto-app-base/chat/conversations/model/predicates';
import { selectTopicColor } from 'zelto-app-base/chat/conversations/selectors';
import { deleteTopics } from 'zelto-app-base/chat/conversations/topics';
import { openChatThread } from 'zelto-app-base/chat/openers';
import { editChatTopic } from 'zelto-app-base/chat/pickers/asking';
import * as domain from 'zelto-app-base/model/domain';
import type { ConversationInfo } from 'zelto-app-base/model/records';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';
import { DETAIL_ROW, DetailFace, DetailIcon } from './DetailRow';
import { isCut, SectionTitle, shownRows, ViewAllRow } from './Section';

interface TopicRowProps {
  topicId: string;
  conversation: ConversationInfo;
}

/**
 * The label and the options button are separate touch targets side by side in a plain view, so
 * pressing the button doesn't also open the thread. The colour is selected once here and tints
 * both the icon and the label.
 */
function TopicRow({ topicId, conversation }: TopicRowProps) {
  const conversationId = conversation.id;
  const dispatch = useDispatch<Dispatch>();
  const color = useSelector((state: RootState) => selectTopicColor(state, topicId));
  // Editing and deleting are separate permissions. Either is enough for the options button to
  // appear, and with neither the row only opens the thread.
  const isEditable = hasConversationPermission(conversation, domain.USER_PERMISSION_EDIT_TOPIC_CONVERSATION);
  const isDeletable = hasConversationPermission(conversation, domain.USER_PERMISSION_DELETE_TOPIC_CONVERSATION);
  // A missing permission puts `false` into the list in place of an option. Because the button is
  // rendered only if one of the permissions is there, the list holds at least one real option
  // whenever this runs.
  const showTopicOptions = () =>
    showOptions([
      isEditable && { label: commonSentences.editTopic, onPress: () => void editChatTopic({ topicId }) },
      isDeletable && {
        label: commonSentences.deleteTopic,
        // `deleteTopics` works on a list, so the single topic is wrapped in an array.
        onPress: () => void dispatch(deleteTopics({ conversationId, topicIds: [topicId] })),
        isDestructive: true,
      },
    ]);
  return (
    <View style={[DETAIL_ROW, styles.row]}>
      <Touchable hitSlop={null} style={styles.topic} onPress={() => dispatch(openChatThread({ conversationId, topicId }))}>
        <DetailIcon>
          <AppIcon name="tags" size={24} color={color} />
        </DetailIcon>
        <TopicLabel id={topicId} reverse iconHidden tintColor={color} style={FULL_FLEX} />
      </Touchable>
      {isEditable || isDeletable ? (
        <MoreButton horizontal color={TEXT_BLACK_HINT_DISABLE} hitSlop={null} style={styles.options} onPress={showTopicOptions} />
      ) : null}
    </View>
  );
}

/**
 * The heading counts all topics, not just the visible ones. With 5 topics it starts with 5 while 3
 * rows and the "view all" row follow; with 3 topics there is no such row, and with none the
 * heading has no number.
 */
export function TopicSection({ conversation }: { conversation: ConversationInfo }) {
  const { id: conversationId } = conversation;
  const topicIds = useTopicIds(conversationId);
  // Goes from true to false only, as there is no way to collapse again. Being component state, it
  // starts collapsed at every new mount.
  const [isCollapsed, setCollapsed] = useState(true);
  const dispatch = useDispatch<Dispatch>();
  return (
    <>
      <SectionTitle text={topicIds.length ? `${topicIds.length} ${commonLabels.topic}` : commonLabels.topic} />
      {hasConversationPermission(conversation, domain.USER_PERMISSION_CREATE_TOPIC_CONVERSATION) ? (
        <NewTopicButton
          conversationId={conversationId}
          style={DETAIL_ROW}
          onCreateTopic={({ topicId }) => dispatch(openChatThread({ conversationId, topicId }))}
        >
          <DetailFace
            icon={<Ionicons name="ios-add-circle-outline" size={24} color={TEXT_BLACK_SECONDARY} />}
            title={commonLabels.createTopic}
          />
        </NewTopicButton>
      ) : null}
      {shownRows(topicIds, isCollapsed).map((topicId) => (
        <TopicRow key={topicId} topicId={topicId} conversation={conversation} />
      ))}
      {isCut(topicIds, isCollapsed) ? <ViewAllRow onPress={() => setCollapsed(false)} /> : null}
    </>
  );
}

/**
 * The row gives up its right and vertical padding so that the two touch targets reach its edges.
 * The options button sets the minimum height of 52, and the topic part stretches to match it.
 */
const styles = StyleSheet.create({
  row: { paddingRight: 0, paddingVertical: 0 },
  topic: { flex: 1, alignSelf: 'stretch', flexDirection: 'row', alignItems: 'center', paddingRight: MARGIN_H_MEDIUM },
  options: { ...FLATTEN_STYLES.centerAllContainer, width: 52, minHeight: 52 },
});
