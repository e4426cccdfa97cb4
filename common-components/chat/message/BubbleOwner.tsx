/*
 * Draws the line above a message: an optional picture, the author's name, an optional text about
 * who they look for, and a menu button. The space for the menu button is reserved from the first
 * drawing while the button itself waits for isSettled, so the name doesn't wrap differently later.
 * The text and style helpers are exported with the measures, which lets other code build a line
 * that looks the same.
 */
import { StyleSheet, Text, View, type TextStyle } from 'react-native';
import { AppIcon } from 'common-components/icons/AppIcon';
import { UserAvatar } from 'common-components/people/UserAvatar';
import { UserName } from 'common-components/people/UserName';
import { TEXT_BLACK_HINT_DISABLE } from 'common-components/theme/colors';
import { MARGIN_H } from 'common-components/theme/dimensions';
import { FONT_WEIGHT_300_STYLE, FONT_WEIGHT_500_STYLE } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { madeOnce } from 'platform/styles';
import { GENDER_FEMALE, GENDER_MALE } from 'zelto-app-base/model/domain';
import { MESSAGE_STATUS_FAIL, MESSAGE_STATUS_REVOKE } from 'zelto-app-base/model/messages';
import { commonLabels, commonSentences, spokenLabels } from 'zelto-app-base/strings/common';
import { getSexString } from 'zelto-app-base/strings/wording';
import type { ChatMessageBubbleProps } from './ChatMessageBubble';

/** Text about the author's gender and the genders that they look for. */
export function describeSearch(sex?: string, interests?: readonly string[]): string | undefined {
  // Any other sex, a missing one included, and an empty list give undefined, and BubbleOwner then
  // draws no second line.
  if ((sex !== GENDER_FEMALE && sex !== GENDER_MALE) || !interests?.length) return undefined;
  const { formatString, sexFindsInterestedSex } = commonSentences;
  // Two interests become "a and b", three become "a and b and c".
  const interestNames = interests.map((gender) => getSexString(gender) ?? '').join(` ${commonLabels.and} `);
  return formatString(sexFindsInterestedSex, getSexString(sex), interestNames).toLowerCase();
}

interface BubbleOwnerProps extends ChatMessageBubbleProps {
  color: string;
  /** Whether there has been time to draw less urgent parts. */
  isSettled: boolean;
}

/** The author, above the message. */
export function BubbleOwner(props: BubbleOwnerProps) {
  const { id, ownerId, status, color, fontSizeMultiplier = 1, onAvatarPress, onNamePress, onOptionButtonPress } = props;
  const search = describeSearch(props.ownerSex, props.ownerInterestedSex);
  // Every status other than these two counts as sent here, also a missing one.
  const isSent = status !== MESSAGE_STATUS_REVOKE && status !== MESSAGE_STATUS_FAIL;
  // A failed or deleted message keeps the menu only if revokedBy is set. Without a handler there
  // is no menu either, which is how ChatMessageRow hides it.
  const hasOptions = onOptionButtonPress && (isSent || Boolean(props.revokedBy));
  return (
    <View style={[OWNER_LINE, hasOptions && WITH_OPTIONS]}>
      {props.innerAvatarVisible ? (
        <UserAvatar
          userId={ownerId}
          token={props.token}
          changeKey={props.avatarChangeKey}
          size={props.innerAvatarSize ?? AVATAR_SIZE}
          onPress={onAvatarPress}
        />
      ) : null}
      <View id={props.nameId} style={NAMES}>
        <UserName
          userId={ownerId}
          name={props.ownerName}
          numberOfLines={2}
          disabled={!onNamePress}
          style={nameStyleOf(color, fontSizeMultiplier)}
          onPress={onNamePress}
        />
        {search ? <Text style={searchStyleOf(color, fontSizeMultiplier)}>{search}</Text> : null}
      </View>
      {hasOptions && props.isSettled ? (
        <Touchable
          accessibilityLabel={spokenLabels.options}
          data={id}
          hapticFeedbackEnable
          hitSlop={OPTIONS_HIT_SLOP}
          style={styles.options}
          onPress={onOptionButtonPress}
        >
          <AppIcon name="more-vertical" size={10} color={TEXT_BLACK_HINT_DISABLE} />
        </Touchable>
      ) : null}
    </View>
  );
}

export const AVATAR_SIZE = 26;
const OPTIONS_SIZE = 24;
/**
 * Extends the button of 24 by 26 to 44 by 44: 24 + 20 wide, 26 + 4 + 14 high. There is no right
 * value because the button already touches the right edge of the line.
 */
const OPTIONS_HIT_SLOP = { top: 4, bottom: 14, left: 20 };

/**
 * Both text sizes scale with the multiplier: at 1.5 the name has size 21 and the text below it 18.
 */
export const nameStyleOf = (color: string, fontSizeMultiplier: number) =>
  madeOnce<TextStyle>({ ...FONT_WEIGHT_500_STYLE, color, fontSize: 14 * fontSizeMultiplier });
export const searchStyleOf = (color: string, fontSizeMultiplier: number) =>
  madeOnce<TextStyle>({ ...FONT_WEIGHT_300_STYLE, opacity: 0.6, color, fontSize: 12 * fontSizeMultiplier });

/**
 * The paddingRight of WITH_OPTIONS takes precedence over paddingHorizontal, so the name ends
 * before the menu button.
 */
export const { OWNER_LINE, WITH_OPTIONS, NAMES } = StyleSheet.create({
  OWNER_LINE: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: MARGIN_H,
    paddingHorizontal: MARGIN_H,
    paddingTop: MARGIN_H / 2,
    // the touch area of the menu button overlaps the text below
    zIndex: 1,
  },
  WITH_OPTIONS: { paddingRight: OPTIONS_SIZE + MARGIN_H },
  NAMES: { flexShrink: 1, flexGrow: 1 },
});

/**
 * The button starts at the top padding of OWNER_LINE and is as high as a picture of the default
 * size, so the two are level.
 */
const styles = StyleSheet.create({
  // absolute, so that nothing moves when the button appears
  options: {
    position: 'absolute',
    right: 0,
    top: MARGIN_H / 2,
    width: OPTIONS_SIZE,
    height: AVATAR_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
