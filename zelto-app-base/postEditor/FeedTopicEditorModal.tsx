/*
 * Shows a form for a topic's name, color and reactions, and creates the topic when the save button
 * in the top bar is pressed. The press goes through navigationButtonPressed to save, which checks
 * the name, locks the form and dispatches createFeedTopic. A created topic's id goes to the opener
 * through resolve, and then the screen is popped; after a failure the form stays open with its
 * input. What render needs is kept in state, while the pickers' latest choices are plain fields.
 */
import { createRef } from 'react';
import { ActivityIndicator, StyleSheet, Text, TextInput, View } from 'react-native';
import { AntDesign } from 'common-components/icons/iconSets';
import { ReactionPicker } from 'common-components/reactions/ReactionPicker';
import { BLACK_30, BORDER, TEXT_BLACK_PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H, MARGIN_H_LARGE, MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FULL_FLEX_WHITE_BACKGROUND, NO_OUTLINE, TEXT_INPUT_DEFAULT_PROPS } from 'common-components/theme/styles';
import { ColorPicker } from 'common-components/topics/ColorPicker';
import { Touchable } from 'common-components/touch/Touchable';
import { alert } from 'platform/dialogs';
import { ScrollView } from 'platform/lists';
import type { Options } from 'platform/navigation';
import { FEED_TOPIC_NAME_LENGTH } from 'zelto-app-base/model/appConstants';
import { type ReactionType, TIME_SEC } from 'zelto-app-base/model/domain';
import { isBlank } from 'zelto-app-base/model/text';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { PORTRAIT_LAYOUT, VISIBLE_TOP_BAR } from 'zelto-app-base/navigation/options';
import { pop } from 'zelto-app-base/navigation/presentation';
import { store } from 'zelto-app-base/store/store';
import { alertStrings, sentences } from 'zelto-app-base/strings/app';
import { commonHints, commonLabels, commonSentences } from 'zelto-app-base/strings/common';
import { createFeedTopic } from './operations';

/**
 * Leaving the form reports nothing: resolve runs only when createFeedTopic returned a topic and
 * the screen was still mounted.
 */
export interface FeedTopicEditorProps {
  /** Receives the id of the new topic. */
  resolve(topicId: string): void;
}

interface FeedTopicEditorState {
  name: string;
  /**
   * While true, the form is covered by the spinner and the save button is ignored.
   */
  isSaving: boolean;
}

/**
 * Ties the button declared in options to the check in navigationButtonPressed, so both must use
 * this constant.
 */
const SAVE_BUTTON_ID = 'FeedTopicEditorScreen.Save';

/** How long the form is locked if the service doesn't answer, in ms. */
const PATIENCE = 5 * TIME_SEC;

const inform = (message: string) => alert({ message, buttons: [{ text: commonLabels.close }] });

/** Lets the user create a topic for their posts. */
export class FeedTopicEditorModal extends BaseScreen<FeedTopicEditorProps, FeedTopicEditorState> {
  static options = (): Options => ({
    layout: PORTRAIT_LAYOUT,
    topBar: {
      ...VISIBLE_TOP_BAR,
      title: { component: { name: 'TextTitle', passProps: { text: commonSentences.createTopic } } },
      rightButtons: [{ id: SAVE_BUTTON_ID, text: commonLabels.save }],
    },
  });

  override state: FeedTopicEditorState = { name: '', isSaving: false };

  /**
   * Needed only to take the focus from the input when saving starts.
   */
  private readonly field = createRef<TextInput>();
  /**
   * Nothing rendered here depends on the color or the reactions, so changing them needs no new
   * render. Both stay undefined until their picker reports a choice, and are passed on like that.
   */
  private color?: string;
  private reactions?: ReactionType[];
  /**
   * Timer that ends the lock. It is undefined before the first save, which clearTimeout accepts.
   */
  private patience?: ReturnType<typeof setTimeout>;

  /**
   * The top bar button lies outside the overlay and can still be pressed during saving, so the
   * lock has to be checked here too.
   */
  override navigationButtonPressed({ buttonId }: { buttonId: string }): void {
    if (buttonId === SAVE_BUTTON_ID && !this.state.isSaving) void this.save();
  }

  /**
   * Without this the timer could fire after the screen is gone and set its state.
   */
  override onDestroy(): void {
    clearTimeout(this.patience);
  }

  private async save(): Promise<void> {
    const { name } = this.state;
    // Checked before anything is locked, so this early return has no timer or spinner to undo.
    if (isBlank(name)) {
      inform(alertStrings.createFeedTopic.topicNameIsRequired);
      return;
    }
    this.field.current?.blur();
    // Started before the request. It only unlocks the form and doesn't cancel the request, so an
    // answer that comes after PATIENCE is still handled below.
    this.patience = setTimeout(() => this.setState({ isSaving: false }), PATIENCE);
    this.setState({ isSaving: true });
    const { color, reactions } = this;
    const topic = await store.dispatch(createFeedTopic({ name, color, reactions }));
    // the user may have left meanwhile; the new topic is in their list anyway
    if (!this._isMounted) return;
    // An old timer must not unlock a later attempt. If the first one failed after 1 s and the user
    // saved again at 2 s, the timer of the first would end the second lock at 5 s, after only 3 s.
    clearTimeout(this.patience);
    this.setState({ isSaving: false });
    if (topic) {
      // The opener gets the id before this screen is removed.
      this.props.resolve(topic.id);
      pop(this.props.componentId);
    } else {
      // The form is unlocked by now and keeps its name, color and reactions, so the user can
      // simply press save again.
      inform(alertStrings.createFeedTopic.createTopicError);
    }
  }

  /**
   * The clear button exists only while there is a name. The overlay comes after the scroll view,
   * so it is drawn on top of the form.
   */
  override render() {
    const { name, isSaving } = this.state;
    return (
      <View style={FULL_FLEX_WHITE_BACKGROUND}>
        <ScrollView
          showsVerticalScrollIndicator={false}
          keyboardDismissMode="on-drag"
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={styles.form}
        >
          <View style={styles.name}>
            <TextInput
              {...TEXT_INPUT_DEFAULT_PROPS}
              ref={this.field}
              autoFocus
              value={name}
              placeholder={commonHints.enterTopicTitle}
              maxLength={FEED_TOPIC_NAME_LENGTH}
              style={styles.field}
              onChangeText={(text) => this.setState({ name: text })}
            />
            {name ? (
              <Touchable accessibilityLabel={commonLabels.clear} onPress={() => this.setState({ name: '' })}>
                <AntDesign name="closecircle" size={20} color={TEXT_BLACK_SECONDARY} />
              </Touchable>
            ) : null}
          </View>
          <Text style={styles.caption}>{sentences.selectTopicColor}</Text>
          <ColorPicker onSelectColor={(color) => (this.color = color)} />
          <View style={styles.divider}>
            <View style={styles.line} />
            <Text style={styles.caption}>{sentences.selectTopicReactions}</Text>
            <View style={styles.line} />
          </View>
          <ReactionPicker onChangeReactions={(reactions) => (this.reactions = reactions)} />
        </ScrollView>
        {isSaving ? (
          <View style={styles.wait}>
            <ActivityIndicator size="large" color="white" />
          </View>
        ) : null}
      </View>
    );
  }
}

/**
 * minWidth 0 lets the name field shrink beside the clear button. In the divider both lines take
 * equal shares of the free width, and the caption shrinks before they get narrower than
 * MARGIN_H_MEDIUM.
 */
const styles = StyleSheet.create({
  form: { padding: MARGIN_H_MEDIUM, gap: MARGIN_H_LARGE },
  name: { flexDirection: 'row', alignItems: 'center', borderBottomWidth: 1, borderBottomColor: BORDER },
  field: {
    ...FLATTEN_STYLES.subtitle1Text,
    flex: 1,
    minWidth: 0,
    minHeight: 48,
    color: TEXT_BLACK_PRIMARY,
    ...NO_OUTLINE,
  },
  caption: { ...FLATTEN_STYLES.body2Text, flexShrink: 1, color: TEXT_BLACK_SECONDARY, textAlign: 'center' },
  divider: { flexDirection: 'row', alignItems: 'center', gap: MARGIN_H },
  line: { flex: 1, minWidth: MARGIN_H_MEDIUM, height: 1, backgroundColor: BORDER },
  wait: { ...FLATTEN_STYLES.fillFullCenterAll, backgroundColor: BLACK_30 },
});
