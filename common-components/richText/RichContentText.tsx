/*
 * Turns a user's text into one `Text` with separately drawn spans inside. The text is first cut to
 * its beginning; if that drops something and the reader may unfold it, `LongText` takes over and
 * hands each part back to this same component. Otherwise the text is parsed, plain strings stay as
 * they are, and each special part goes to the span for its type.
 */
import { memo } from 'react';
import { type StyleProp, StyleSheet, Text, type TextProps, type TextStyle } from 'react-native';
import { ACCENT_DARK, HASH_TAG_BACKGROUND_COLOR, PRIMARY_SUPER_DARK, TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { BODY1_TEXT } from 'common-components/theme/styles';
import type { PeopleTag } from 'zelto-app-base/model/peopleTags';
import { EmojiSpan } from './EmojiSpan';
import { HashTagSpan } from './HashTagSpan';
import { LinkSpan } from './LinkSpan';
import { beginningOf, LongText } from './LongText';
import { parseRichText, type RichTextPart } from './parse';
import { PeopleTagSpan } from './PeopleTagSpan';
import { PhoneNumberSpan } from './PhoneNumberSpan';

/**
 * Props not named here go to the outer `Text`, or to the `Text` of each part if the content is
 * long.
 */
export interface RichContentTextProps extends TextProps {
  /** As users write it, with mentions, hashtags, phone numbers, links and smileys. */
  content?: string | null;
  style?: StyleProp<TextStyle>;
  /** Style of the text as a whole. Parts that are drawn separately have only `style`. */
  placeStyle?: StyleProp<TextStyle>;
  /** Whether links and mentions ignore presses. */
  disabled?: boolean;
  peopleTagColor?: string;
  meTagColor?: string;
  hashTagColor?: string;
  peopleTagStyle?: StyleProp<TextStyle>;
  /** Opens the page of the mentioned person by default. */
  onContactPress?(tagInfo: Partial<PeopleTag>): void;
}

/** Any text that was written by a user. */
export const RichContentText = memo(function RichContentText(props: RichContentTextProps) {
  // These defaults give mentions of friends and of the user a colour of their own. `PeopleTagSpan`
  // by itself would fall back to its plain colour.
  const {
    content: whole,
    style,
    placeStyle,
    disabled = false,
    peopleTagColor = PRIMARY_SUPER_DARK,
    meTagColor = ACCENT_DARK,
    hashTagColor = HASH_TAG_BACKGROUND_COLOR,
    peopleTagStyle,
    onContactPress,
    ...text
  } = props;
  // `numberOfLines` stays in `text`, so it limits both this cut and the native element. Null and
  // empty content pass through and draw an empty `Text`.
  const content = whole && beginningOf(whole, text.numberOfLines);
  // Disabled texts and those with a line limit show just the beginning, without a way to unfold
  // it. The recursion ends because a part that `beginningOf` returns unchanged skips this branch.
  if (whole && content !== whole && !disabled && !text.numberOfLines) {
    return (
      <LongText text={whole} style={[style, placeStyle]}>
        {(part, index) => <RichContentText key={index} {...props} content={part} />}
      </LongText>
    );
  }
  const look = { style, disabled };
  // The position serves as key, as equal parts can occur more than once in a text.
  const draw = (part: RichTextPart, index: number) => {
    if (typeof part === 'string') return part;
    switch (part.type) {
      case 'tag':
        return (
          <PeopleTagSpan
            key={index}
            {...look}
            {...{ peopleTagColor, meTagColor, peopleTagStyle }}
            tagInfo={part.tagInfo}
            onPress={onContactPress}
          />
        );
      case 'phoneNumber':
        return <PhoneNumberSpan key={index} {...look} phoneNumber={part.phoneNumber} />;
      case 'hashtag':
        return <HashTagSpan key={index} {...look} text={part.text} hashTagColor={hashTagColor} />;
      case 'emoji':
        return <EmojiSpan key={index} style={style} code={part.emojiChar} />;
      case 'link':
        return <LinkSpan key={index} {...look} text={part.text} schema={part.schema} url={part.url} />;
    }
  };
  // Later styles win: `style` can override the default colour, and `placeStyle` overrides both,
  // but only for text that isn't in a span.
  return (
    <Text {...text} style={[styles.text, BODY1_TEXT, style, placeStyle]}>
      {content ? parseRichText(content).map(draw) : null}
    </Text>
  );
});

const styles = StyleSheet.create({ text: { color: TEXT_BLACK_PRIMARY } });
