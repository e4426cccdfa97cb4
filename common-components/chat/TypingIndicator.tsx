/*
 * Turns the map of people who are typing into one line of text with an animation beside it. The
 * outer component only checks that the map has entries and then mounts the inner one, which
 * subscribes to the store for names. The wording depends on how many people there are, on whether
 * the chat is a group and, for a single person, on whether they are sending media. If no usable
 * text results, the animation is left out too.
 */
import type { Map } from 'immutable';
import { memo } from 'react';
import { StyleSheet, Text, View, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FONT_WEIGHT_300_ITALIC_STYLE, ONE_LINE_TEXT } from 'common-components/theme/styles';
import { Lottie } from 'platform/effects';
import { isMotionReduced } from 'platform/system';
import { getPhoneBookFirstName } from 'zelto-app-base/model/names';
import type { TypingUser } from 'zelto-app-base/model/records';
import { toInlineText } from 'zelto-app-base/model/text';
import { selectContacts, selectPersonName, selectPhoneBook } from 'zelto-app-base/people/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';
import { SENDING_MEDIA_ANIMATION, TYPING_ANIMATION } from './typingAnimations';

/**
 * The keys are user ids, in the order in which the map yields them; the text for three or more
 * people names the first.
 */
type TypingUsers = Map<string, TypingUser>;

interface TypingIndicatorProps {
  typingUsers?: TypingUsers | null;
  /** Whether to say who is typing. */
  isChatGroup?: boolean;
  numberOfLines?: number;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
}

/**
 * Holds for exactly one person. As soon as a second one joins, both the text and the animation are
 * those for typing, whatever is being sent.
 */
const isSendingMedia = (typingUsers: TypingUsers) => typingUsers.size === 1 && typingUsers.first()?.contentType === 'media';

/** Text about the typing users. Null if their names are unknown. */
function describe(typingUsers: TypingUsers, isChatGroup: boolean, state: RootState): string | null {
  // The store is only read here, and the result is a plain string or null, so a change elsewhere
  // in the contacts does not redraw the indicator.
  const { formatString } = commonSentences;
  const contacts = selectContacts(state);
  const phoneBook = selectPhoneBook(state);
  const ids = [...typingUsers.keys()];
  // An empty name becomes undefined, so that the ?? fallback and the filter below treat it as
  // unknown.
  const names = ids.map((id) => toInlineText(selectPersonName(state, id)) || undefined);
  if (ids.length === 1) {
    const [one, named] = isSendingMedia(typingUsers)
      ? [commonSentences.isSendingMedia, commonSentences.someOneIsSendingMedia]
      : [commonSentences.isTyping, commonSentences.someOneIsTyping];
    // In a private chat it is clear who is typing, so the sentence has no name. In a group an
    // unknown person gets the general user label.
    return isChatGroup ? formatString(named, names[0] ?? commonLabels.zeltoUser) : one;
  }
  // Unknown people are left out here. With one known name the text reads as if only that person
  // were typing, and with none there is no text at all.
  if (ids.length === 2) {
    const [first, second] = names.filter((name) => name !== undefined);
    if (!first) return null;
    return second
      ? formatString(commonSentences.someOneAndAnotherAreTyping, first, second)
      : formatString(commonSentences.someOneIsTyping, first);
  }
  // From three people on, one is named and the rest are counted: four ids give the first name and
  // 3 others. Here an unknown name is replaced by the general label, so this case always has a
  // text to show.
  const firstName = toInlineText(getPhoneBookFirstName(ids[0], contacts, phoneBook)) || commonLabels.zeltoUser;
  return formatString(commonSentences.someOneAndOthersAreTyping, firstName, ids.length - 1);
}

function Indicator({
  typingUsers,
  isChatGroup = false,
  numberOfLines = 1,
  style,
  textStyle,
}: TypingIndicatorProps & { typingUsers: TypingUsers }) {
  // Reading names in this inner component means that the subscription exists only while somebody
  // is typing.
  const text = useSelector((state: RootState) => describe(typingUsers, isChatGroup, state));
  if (!text) return null;
  const isMedia = isSendingMedia(typingUsers);
  // The key differs between the two animations, so a switch mounts a new player in place of
  // handing a new source to the running one. With reduced motion the animation is shown but does
  // not start by itself.
  return (
    <View style={[styles.row, style]}>
      <Lottie
        key={isMedia ? 'media' : 'typing'}
        source={isMedia ? SENDING_MEDIA_ANIMATION : TYPING_ANIMATION}
        width={ANIMATION_WIDTH}
        autoplay={!isMotionReduced()}
        resizeMode={isMedia ? 'contain' : 'cover'}
      />
      <Text numberOfLines={numberOfLines} style={[styles.text, textStyle, numberOfLines === 1 && ONE_LINE_TEXT]}>
        {text}
      </Text>
    </View>
  );
}

/** Shows who is typing or sending pictures. */
export const TypingIndicator = memo(function TypingIndicator({ typingUsers, ...rest }: TypingIndicatorProps) {
  // Covers null, undefined and an empty map alike. The inner component relies on this, because it
  // reads the first id without checking.
  return typingUsers?.size ? <Indicator {...rest} typingUsers={typingUsers} /> : null;
});

const ANIMATION_WIDTH = 24;

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  text: {
    ...FLATTEN_STYLES.captionText,
    ...FONT_WEIGHT_300_ITALIC_STYLE,
    flexShrink: 1,
    marginLeft: MARGIN_H / 2,
    color: TEXT_BLACK_SECONDARY,
  },
});
