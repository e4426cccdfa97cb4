/*
 * Draws a centred notice, a sad face above one fixed sentence, taking no props and reading nothing
 * from the store.
 */
import { StyleSheet, Text, View } from 'react-native';
import { Entypo } from 'common-components/icons/iconSets';
import { TEXT_BLACK_HINT_DISABLE, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H_LARGE, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { sentences } from 'zelto-app-base/strings/app';

/** Stands where a conversation was that somebody has dismissed. */
export function DeletedConversation() {
  return (
    <View style={styles.page}>
      <Entypo name="emoji-sad" size={84} color={TEXT_BLACK_HINT_DISABLE} />
      <Text style={styles.text}>{sentences.conversationIsDeleted}</Text>
    </View>
  );
}

/**
 * The own keys stand after the spread shared styles, so the colour and alignment here win over
 * values the shared styles may set.
 */
const styles = StyleSheet.create({
  page: { ...FLATTEN_STYLES.fullFlexCenterAll, gap: 2 * MARGIN_V, paddingHorizontal: MARGIN_H_LARGE },
  text: { ...FLATTEN_STYLES.h6Text, color: TEXT_BLACK_SECONDARY, textAlign: 'center' },
});
