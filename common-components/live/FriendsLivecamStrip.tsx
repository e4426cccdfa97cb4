/*
 * Draws a horizontally scrolling row of avatars for the contacts who have a livecam. The streams
 * and the contacts come from the store, listFriendLivecams combines them, and the result is cut to
 * the wanted number. A press on an avatar opens the player for that streamer.
 */
import { useMemo } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { useOperation } from 'common-components/registries';
import { MARGIN_H } from 'common-components/theme/dimensions';
import { ScrollView } from 'platform/lists';
import { listFriendLivecams } from 'zelto-app-base/live/model/listing';
import { selectChatCamStreamMap } from 'zelto-app-base/live/selectors';
import { selectContacts } from 'zelto-app-base/people/selectors';
import { RingedAvatar } from './RingedAvatar';

interface FriendsLivecamStripProps {
  numberOfCams?: number;
  style?: StyleProp<ViewStyle>;
}

/**
 * Also the height of the strip, so both change together.
 */
const TILE_SIZE = 60;

/** Friends and acquaintances who are broadcasting. A press opens their livecam. Takes no space if there are none. */
export function FriendsLivecamStrip({ numberOfCams = 10, style }: FriendsLivecamStripProps) {
  const streams = useSelector(selectChatCamStreamMap);
  const contacts = useSelector(selectContacts);
  const openChatCamPlayer = useOperation('openChatCamPlayer');
  // The cut comes after the listing, so its order decides who is shown: with 14 livecams and the
  // default of 10, the last 4 are left out.
  const shown = useMemo(() => listFriendLivecams(streams, contacts).slice(0, numberOfCams), [streams, contacts, numberOfCams]);
  if (!shown.length) return null;
  // One function serves all tiles, as it takes the streamer from its argument.
  const watch = (streamerId?: string) => void openChatCamPlayer({ streamerId, initTabIndex: 0 });
  return (
    <View style={[styles.strip, style]}>
      <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.tiles}>
        {shown.map(({ streamerId }) => (
          <RingedAvatar key={streamerId} id={streamerId} size={TILE_SIZE} onPress={watch} />
        ))}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  strip: { height: TILE_SIZE },
  tiles: { gap: MARGIN_H, paddingHorizontal: MARGIN_H },
});
