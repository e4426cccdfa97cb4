/*
 * Draws a hashtag on a coloured background, and a press opens the list of its posts through the
 * application's operation, if that is registered.
 */
import type { StyleProp, TextStyle } from 'react-native';
import { useOperation } from 'common-components/registries';
import { HASH_TAG_BACKGROUND_COLOR } from 'common-components/theme/colors';
import { BODY1_TEXT, FONT_WEIGHT_BOLD_STYLE } from 'common-components/theme/styles';
import { PressableText } from 'common-components/touch/PressableText';

interface HashTagSpanProps {
  /** Including the "#". */
  text?: string;
  style?: StyleProp<TextStyle>;
  disabled?: boolean;
  hashTagColor?: string;
}

export function HashTagSpan({ text, style, disabled, hashTagColor = HASH_TAG_BACKGROUND_COLOR }: HashTagSpanProps) {
  // Stays above the early return, since hooks must run in every render.
  const openHashTagFeedListPage = useOperation('openHashTagFeedListPage');
  if (!text) return null;
  // The background and bold weight come after `style`, so the caller can't override them there.
  return (
    <PressableText
      style={[BODY1_TEXT, style, { backgroundColor: hashTagColor }, FONT_WEIGHT_BOLD_STYLE]}
      onPress={disabled ? undefined : () => openHashTagFeedListPage({ hashTag: text })}
    >
      {text}
    </PressableText>
  );
}
