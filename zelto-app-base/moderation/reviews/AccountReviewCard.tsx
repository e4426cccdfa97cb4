/*
 * Shows one account to a reviewer, who ticks the rules it breaks and then approves or rejects it.
 * The ticked keywords are the central state: an empty set means approval, any tick means rejection
 * and lets reviewers who may ban see two further rows. The button reports the decision through
 * `onDecide`, after a confirmation and the ban callbacks if a ban is ticked. The card sends
 * nothing itself; the parent does the work in the callbacks. `Set` is the immutable one here and
 * hides the built-in class of that name.
 */
import { Set } from 'immutable';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { AntDesign, Feather } from 'common-components/icons/iconSets';
import { BORDER, HOT_COLOR, PRIMARY_DARK, TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM, MARGIN_H, MARGIN_V, PADDING_H, PADDING_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FULL_FLEX } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { alert } from 'platform/dialogs';
import { ScrollView } from 'platform/lists';
import { toInlineText } from 'zelto-app-base/model/text';
import { alertStrings } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { ReviewedPicture } from './ReviewedPicture';
import type { AccountReview, ReviewedField } from './state';

interface TickRowProps {
  text: string;
  /**
   * The row keeps no state of its own, so the parent must pass the new value after `onPress` for
   * the tick to change.
   */
  isTicked: boolean;
  color?: string;
  onPress(): void;
}

function TickRow({ text, isTicked, color = TEXT_BLACK_PRIMARY, onPress }: TickRowProps) {
  return (
    <Touchable
      accessibilityRole="checkbox"
      accessibilityState={{ checked: isTicked }}
      hitSlop={null}
      style={styles.row}
      onPress={onPress}
    >
      {isTicked ? <AntDesign name="checksquare" size={24} color={color} /> : <Feather name="square" size={24} color={color} />}
      <Text style={[styles.rowText, { color }]}>{text}</Text>
    </Touchable>
  );
}

/** Shows a name as everybody sees it. */
function Field({ type, content }: ReviewedField) {
  if (type === 'display_name') return <Text style={styles.name}>{toInlineText(content)}</Text>;
  // Other types of fields render nothing.
  return type === 'avatar_media_code' ? <ReviewedPicture mediaCode={content} size={180} /> : null;
}

/**
 * Returns a new set and leaves the old one as it is, which lets React notice the change. From {a},
 * toggling b gives {a, b}, and toggling a gives the empty set.
 */
const toggled = (terms: Set<string>, keyword: string) => (terms.has(keyword) ? terms.remove(keyword) : terms.add(keyword));

interface AccountReviewCardProps {
  account: AccountReview;
  /** Whether the reviewer may ban people from rooms and chats. */
  canBan: boolean;
  /** Receives the keywords of the rules that the account breaks. An empty list approves it. */
  onDecide(terms: readonly string[]): void;
  /**
   * Called after the reviewer has confirmed the ban, and before `onDecide`.
   */
  onBanFromAllRooms(userId: string): void;
  onBanChat(userId: string): void;
}

/** An account to review. Needs a `key` for each account, because it keeps state. */
export function AccountReviewCard({ account, canBan, onDecide, onBanFromAllRooms, onBanChat }: AccountReviewCardProps) {
  // `terms` of the account are the rules to choose from. They are renamed because `terms` below
  // stands for the keywords that are ticked.
  const { userId, fields, terms: rules } = account;
  // Starts with the rules ticked in an earlier review. Falsy entries are dropped, because a
  // leftover one would count as a broken rule and turn an approval into a rejection. The initial
  // value is taken on the first render alone, so without a new `key` the next account would
  // inherit these ticks.
  const [terms, setTerms] = useState(() => account.termReviewed.filter(Boolean));
  const [isBannedFromRooms, setBannedFromRooms] = useState(false);
  const [isBannedFromChat, setBannedFromChat] = useState(false);
  // Stands after the hooks, since React needs them to run in the same order on every render.
  if (!fields?.length) return null;
  const isRejected = !terms.isEmpty();

  function tick(keyword: string) {
    // Kept in a variable because `terms` holds the old set until the next render, so the test
    // below must look at `next`.
    const next = toggled(terms, keyword);
    setTerms(next);
    // The ban rows are hidden once no rule is ticked. Clearing them keeps a hidden ban from going
    // out with an approval: tick a rule, tick a ban, untick the rule, and the ban is gone too.
    if (!next.isEmpty()) return;
    setBannedFromRooms(false);
    setBannedFromChat(false);
  }
  // Turns the set into the plain array that `onDecide` expects; with nothing ticked it is empty.
  const decide = () => onDecide([...terms]);
  function confirm() {
    // A decision without a ban goes out at once; a ban needs one more confirmation.
    if (!isBannedFromRooms && !isBannedFromChat) {
      decide();
      return;
    }
    function ban() {
      // Bans go first and the decision last. Without a `userId` the bans are skipped, but the
      // decision is still reported.
      if (userId && isBannedFromRooms) onBanFromAllRooms(userId);
      if (userId && isBannedFromChat) onBanChat(userId);
      decide();
    }
    // If both bans are ticked, the alert uses the text for chats. Answering "no" sends neither the
    // bans nor the decision and leaves the ticks as they are.
    alert({
      ...(isBannedFromChat ? alertStrings.banChatForever : alertStrings.banFromAllRooms),
      buttons: [
        { text: commonLabels.ban, onPress: ban },
        { text: commonLabels.no, style: 'cancel' },
      ],
    });
  }
  // Shared by the background and the border of the button, so that it changes as a whole between
  // approving and rejecting.
  const color = isRejected ? HOT_COLOR : PRIMARY_DARK;
  return (
    <View style={styles.card}>
      <ScrollView style={FULL_FLEX} contentContainerStyle={styles.content}>
        {fields.map((field) => (
          <Field key={`${field.id}-${field.type}`} {...field} />
        ))}
        {rules?.length ? (
          <View style={styles.rules}>
            {rules.map(({ keyword, text }) => (
              <TickRow key={keyword} text={text} isTicked={terms.has(keyword)} onPress={() => tick(keyword)} />
            ))}
          </View>
        ) : null}
        {canBan && isRejected ? (
          <View>
            <TickRow
              text={commonLabels.banFromAllRooms}
              isTicked={isBannedFromRooms}
              color={HOT_COLOR}
              onPress={() => setBannedFromRooms(!isBannedFromRooms)}
            />
            <TickRow
              text={commonLabels.banChatFeature}
              isTicked={isBannedFromChat}
              color={HOT_COLOR}
              onPress={() => setBannedFromChat(!isBannedFromChat)}
            />
          </View>
        ) : null}
      </ScrollView>
      <BorderedButton
        text={isRejected ? commonLabels.reject : commonLabels.approve}
        textColor="white"
        backgroundColor={color}
        borderColor={color}
        style={styles.button}
        onPress={confirm}
      />
    </View>
  );
}

/**
 * The scroll view fills the card above the button, which therefore stays visible with long
 * content. `flexGrow` in `content` lets a short account be centred and a long one scroll.
 */
const styles = StyleSheet.create({
  card: { flex: 1, alignSelf: 'stretch', alignItems: 'center', paddingBottom: MARGIN_V },
  content: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 2 * MARGIN_V,
    paddingHorizontal: 2 * MARGIN_H,
    paddingVertical: 2 * MARGIN_V,
  },
  name: { ...FLATTEN_STYLES.h4Text, color: TEXT_BLACK_PRIMARY, textAlign: 'center' },
  rules: {
    paddingHorizontal: PADDING_H,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: BORDER,
    borderRadius: BORDER_RADIUS_MEDIUM,
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: MARGIN_H, minHeight: 44, paddingVertical: PADDING_V },
  rowText: { ...FLATTEN_STYLES.body1Text, flexShrink: 1 },
  button: { minWidth: 72, minHeight: 48 },
});
