/*
 * Draws the bar of the post editor: live camera, camera, picture picker, topic choice and the post
 * button. It holds no post data itself: picked media and the press on the post button go to the
 * parent through callbacks, while the topic choice is dispatched to the store. The guide for the
 * topic button is mounted only while the editor is in front, and it needs the mounted button's
 * view as its target.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector, useStore } from 'react-redux';
import { ButtonText } from 'common-components/buttons/ButtonText';
import { MediaPickerButton, type PickedMedia } from 'common-components/composer/MediaPickerButton';
import { AppIcon } from 'common-components/icons/AppIcon';
import { MaterialCommunityIcons } from 'common-components/icons/iconSets';
import {
  BORDER,
  CAMERA_ICON_COLOR,
  GIF_ICON_COLOR,
  LIVECAM_COLOR,
  PHOTO_ICON_COLOR,
  PRIMARY,
  TEXT_BLACK_HINT_DISABLE,
} from 'common-components/theme/colors';
import { ATTACHMENT_ICON_SIZE, BORDER_RADIUS_HUGE, MARGIN_H, MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { LivecamButton } from 'common-components/live/LivecamButton';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { ButtonGuide } from 'common-components/tutorials/ButtonGuide';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { selectLastPostTime } from 'zelto-app-base/posts/selectors';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { tutorials } from 'zelto-app-base/strings/app';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';
import { isDoneCreateFeedTopicButtonGuide } from 'zelto-app-base/tutorials/selectors';
import { changeTutorialState, TUT_FEED_CREATE_TOPIC_BUTTON_GUIDE } from 'zelto-app-base/tutorials/state';
import { chooseFeedTopic } from './openers';

interface EditorToolbarProps {
  /**
   * Handed to the multiple picker as its current selection; the camera button doesn't receive it.
   */
  medias: readonly PickedMedia[];
  /**
   * Decides both whether the post button reacts and which colour it has. The parent works it out,
   * so the toolbar knows no rules about content.
   */
  canPost: boolean;
  /**
   * When false, the guide is unmounted. Its next mount reads the last post time again.
   */
  isInFront: boolean;
  onPickMedias(medias: PickedMedia[]): void;
  onPost(): void;
}

/** Explains topics to users who have posted before, until they close it. */
function TopicGuide({ target }: { target: View | null }) {
  const dispatch = useDispatch<Dispatch>();
  // The store is used directly because useSelector would follow later changes of the last post
  // time.
  const { getState } = useStore<RootState>();
  // read only once, so that a post that was just published here doesn't count
  const [hasPosted] = useState(() => selectLastPostTime(getState()) > 0);
  // All three conditions must hold. Someone who has posted before sees the guide while no topic is
  // chosen and the guide isn't marked as done; choosing a topic hides it without marking it as
  // done, so removing the topic can bring it back.
  const isDue = useSelector(
    (state: RootState) => hasPosted && !state.feedEditorState.topicId && !isDoneCreateFeedTopicButtonGuide(state),
  );
  const { title, message } = tutorials.createNewFeedTutorial.createFeedTopic;
  return (
    <ButtonGuide
      visible={isDue && target !== null}
      target={target}
      title={title}
      message={message}
      onFinish={() => dispatch(changeTutorialState(TUT_FEED_CREATE_TOPIC_BUTTON_GUIDE, true))}
    />
  );
}

/** Buttons to add things to a post, and the button to publish it. */
export function EditorToolbar({ medias, canPost, isInFront, onPickMedias, onPost }: EditorToolbarProps) {
  const dispatch = useDispatch<Dispatch>();
  // State instead of a ref object, because setting it renders again. On the first render it is
  // null and the guide stays hidden; once React passes the mounted view to the setter, the guide
  // gets its target.
  const [topicButton, setTopicButton] = useState<View | null>(null);
  // Both picker buttons report through the same onPickMedias, so the parent has to handle a camera
  // shot and a multiple selection alike.
  return (
    <View style={styles.bar}>
      <LivecamButton size={ATTACHMENT_ICON_SIZE} tintColor={LIVECAM_COLOR} style={styles.button} />
      <MediaPickerButton fromCamera style={styles.button} onPickMedias={onPickMedias}>
        <AppIcon name="camera" size={ATTACHMENT_ICON_SIZE} color={CAMERA_ICON_COLOR} />
      </MediaPickerButton>
      <MediaPickerButton multiple selections={medias} style={styles.button} onPickMedias={onPickMedias}>
        <AppIcon name="pictures" size={ATTACHMENT_ICON_SIZE} color={PHOTO_ICON_COLOR} />
      </MediaPickerButton>
      <View ref={setTopicButton}>
        <Touchable
          accessibilityLabel={commonSentences.selectTopic}
          style={styles.button}
          onPress={() => void dispatch(chooseFeedTopic())}
        >
          <MaterialCommunityIcons name="tag-plus" size={ATTACHMENT_ICON_SIZE} color={GIF_ICON_COLOR} />
        </Touchable>
      </View>
      <Touchable
        accessibilityLabel={commonLabels.post}
        disabled={!canPost}
        intervalPress={TIME_SEC}
        style={[styles.post, { backgroundColor: canPost ? PRIMARY : TEXT_BLACK_HINT_DISABLE }]}
        onPress={onPost}
      >
        <ButtonText text={commonLabels.post} />
      </Touchable>
      {isInFront ? <TopicGuide target={topicButton} /> : null}
    </View>
  );
}

/**
 * The bar may wrap on narrow screens. The automatic left margin of `post` takes up the free space
 * in its row and pushes the button to the right end.
 */
const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    paddingHorizontal: MARGIN_H,
    paddingVertical: 4,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: BORDER,
    backgroundColor: 'white',
  },
  button: { ...FLATTEN_STYLES.centerAllContainer, width: 44, height: 44 },
  post: {
    ...FLATTEN_STYLES.centerAllContainer,
    marginLeft: 'auto',
    minWidth: 88,
    minHeight: 36,
    paddingHorizontal: MARGIN_H_MEDIUM,
    borderRadius: BORDER_RADIUS_HUGE,
  },
});
