/*
 * Shows one of two panes, depending on the stored setting that lets strangers write. While they
 * are not allowed, an offer leads to the alert that turns the setting on. Otherwise the list of
 * ignored conversations is mounted, with a full-size warning on top until a tutorial flag in the
 * store is set. The flag is set by the read button, or when the list reports that its last request
 * is gone. The buttons only dispatch; the pane changes when the store does.
 */
import { useRef, type ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { MaterialCommunityIcons } from 'common-components/icons/iconSets';
import { Offer, OfferButton } from 'common-components/offers/Offer';
import { BLACK_92, PRIMARY } from 'common-components/theme/colors';
import { MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { BALANCED, FLATTEN_STYLES, FULL_FLEX } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { screenSize } from 'platform/device';
import { animateNextLayout } from 'platform/layout';
import { isAllowedStrangerChat } from 'zelto-app-base/settings/selectors';
import type { Dispatch } from 'zelto-app-base/store/types';
import { appStrings, hints } from 'zelto-app-base/strings/app';
import { commonHints, commonLabels, commonSentences } from 'zelto-app-base/strings/common';
import { isDoneStrangerChatWarning } from 'zelto-app-base/tutorials/selectors';
import { changeTutorialState, TUT_STRANGER_CHAT_WARNING } from 'zelto-app-base/tutorials/state';
import { ConversationList } from './ConversationList';
import { confirmDeletionOfRequests, confirmStrangerChat } from './requestAlerts';

/** Shown when the user doesn't allow messages from strangers. */
function Refusal() {
  const dispatch = useDispatch<Dispatch>();
  return (
    <Offer
      picture={<MaterialCommunityIcons name="security" size={Math.min(screenSize().width / 3, 150)} color={PRIMARY} />}
      message={hints.strangerChatNotAllowedEnable}
    >
      <OfferButton text={appStrings.wantToReceiveStrangeMessages} onPress={() => dispatch(confirmStrangerChat(true))} />
    </Offer>
  );
}

/** Covers the requests until the user chooses to read them. */
function Warning({ onRead }: { onRead(): void }) {
  const dispatch = useDispatch<Dispatch>();
  // Shared by both buttons, so that they look the same on the dark cover.
  const outlined = { textColor: 'white', borderColor: 'white', style: styles.button };
  return (
    <Offer style={styles.warning} color="white" title={commonLabels.requestedMessages} message={commonHints.requestedMessageHint}>
      <View style={styles.buttons}>
        <BorderedButton {...outlined} text={commonLabels.read} onPress={onRead} />
        <BorderedButton {...outlined} text={commonLabels.deleteAll} onPress={() => dispatch(confirmDeletionOfRequests())} />
      </View>
      <Touchable style={styles.link} onPress={() => dispatch(confirmStrangerChat(false))}>
        <Text style={styles.linkText}>{commonSentences.dontWantReceiveRequestedMessages}</Text>
      </Touchable>
    </Offer>
  );
}

/**
 * The list is mounted even under the warning, because its reported item counts can end the
 * warning. It is inert during that time, so the covered rows can't be used.
 */
function Requests({ ListEmptyComponent }: { ListEmptyComponent: ReactNode }) {
  const dispatch = useDispatch<Dispatch>();
  const isWarned = useSelector(isDoneStrangerChatWarning);
  // The count of the previous report. It is a ref because nothing rendered depends on it, so a new
  // count needs no new render.
  const lastCount = useRef(0);

  // Called by the read button and by the count check below. Once the flag is set it returns early,
  // so emptying the list later starts no animation and no dispatch.
  function endWarning() {
    if (isWarned) return;
    // Comes before the dispatch, so that the layout change caused by removing the warning is the
    // one that gets animated.
    animateNextLayout();
    dispatch(changeTutorialState(TUT_STRANGER_CHAT_WARNING, true));
  }
  // Only a drop to zero counts. Reports of 3 and then 0 end the warning, while a first report of 0
  // leaves it in place, because the ref starts at 0. This is also how the warning goes away after
  // its delete button: the alert empties the list, and the list reports 0.
  function onChangeItemSize(count: number) {
    // a user who has deleted all requests doesn't need the warning any more
    if (lastCount.current > 0 && count === 0) endWarning();
    lastCount.current = count;
  }
  return (
    <View style={FULL_FLEX}>
      <View style={FULL_FLEX} {...{ inert: !isWarned }}>
        <ConversationList
          type="ignored"
          // its button would show through the warning
          ListEmptyComponent={isWarned ? ListEmptyComponent : null}
          onChangeItemSize={onChangeItemSize}
        />
      </View>
      {isWarned ? null : <Warning onRead={endWarning} />}
    </View>
  );
}

/** Messages from strangers, if the user allows them. */
export function RequestedMessagesPane(props: { ListEmptyComponent: ReactNode }) {
  // Switching to the refusal unmounts the requests, so their remembered count starts at 0 again
  // when strangers are allowed later.
  return useSelector(isAllowedStrangerChat) ? <Requests {...props} /> : <Refusal />;
}

const styles = StyleSheet.create({
  warning: { ...FLATTEN_STYLES.fillFull, backgroundColor: BLACK_92 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: MARGIN_H_MEDIUM },
  button: { minWidth: 120, minHeight: 44 },
  link: { ...FLATTEN_STYLES.centerAllContainer, minHeight: 44 },
  linkText: {
    ...FLATTEN_STYLES.subtitle1Text,
    ...BALANCED,
    color: 'white',
    textAlign: 'center',
    textDecorationLine: 'underline',
  },
});
