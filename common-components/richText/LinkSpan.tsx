/*
 * Draws a link within a text and chooses by scheme how it opens: mail links through the platform,
 * web links through the application's `openWebScreen`. Without a URL or with another scheme, the
 * text stays plain.
 */
import type { StyleProp, TextStyle } from 'react-native';
import { useOperation } from 'common-components/registries';
import { PRIMARY_SUPER_DARK } from 'common-components/theme/colors';
import { BODY1_TEXT } from 'common-components/theme/styles';
import { PressableText } from 'common-components/touch/PressableText';
import { open } from 'platform/links';

interface LinkSpanProps {
  text?: string;
  /** For example "https:" or "mailto:". Links with an unsupported scheme do nothing. */
  schema?: string;
  url?: string;
  style?: StyleProp<TextStyle>;
  disabled?: boolean;
  tintColor?: string;
}

export function LinkSpan({ text, schema, url, style, disabled, tintColor = PRIMARY_SUPER_DARK }: LinkSpanProps) {
  const openWebScreen = useOperation('openWebScreen');
  if (!text) return null;
  const isMail = schema === 'mailto:';
  if (!url || !(isMail || schema === 'http:' || schema === 'https:')) {
    return <PressableText style={[BODY1_TEXT, style]}>{text}</PressableText>;
  }
  const press = () => {
    // A failure to open is ignored, as otherwise the promise would be rejected without a handler.
    if (isMail) open(url).catch(() => undefined);
    else openWebScreen(undefined, url);
  };
  // `style` may replace the tint colour but not the underline, which comes after it.
  return (
    <PressableText
      style={[BODY1_TEXT, { color: tintColor }, style, { textDecorationLine: 'underline' }]}
      onPress={disabled ? undefined : press}
    >
      {text}
    </PressableText>
  );
}
