/*
 * Shows one invitation: texts, owner, place, time, participants and a map, with a bar at the end
 * for joining. The screen class passes only the id on, and the function component inside selects
 * the invitation from the store, so the view updates as soon as the store does. Until the
 * invitation is there a spinner takes its place. Whether the user has joined is not kept here but
 * derived from the participants on each render.
 */
import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Entypo, Ionicons } from 'common-components/icons/iconSets';
import { AvatarGroup } from 'common-components/people/AvatarGroup';
import { UserAvatar } from 'common-components/people/UserAvatar';
import {
  ACCENT_DARK,
  BORDER,
  PRIMARY,
  PRIMARY_DARK,
  TEXT_BLACK_PRIMARY,
  TEXT_BLACK_SECONDARY,
} from 'common-components/theme/colors';
import { BORDER_RADIUS_LARGE, MARGIN_H, MARGIN_H_MEDIUM, MARGIN_V, RATIO_WIDE } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FULL_FLEX, FULL_FLEX_CENTER_ALL, FULL_FLEX_WHITE_BACKGROUND } from 'common-components/theme/styles';
import { ScrollView } from 'platform/lists';
import { MapView } from 'platform/map';
import type { Options } from 'platform/navigation';
import { toInlineText } from 'zelto-app-base/model/text';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { PORTRAIT_LAYOUT, VISIBLE_TOP_BAR } from 'zelto-app-base/navigation/options';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { InvitationEndBar } from './InvitationEndBar';
import '../slices';
import { type Invitation, joinInvitation } from './state';

interface InvitationDetailsProps {
  id: string;
}

/** Placeholder, because invitations don't contain a position yet. */
const PLACE = {
  title: 'Hồ Con Rùa',
  coordinate: { latitude: 10.7827, longitude: 106.6959 },
};
/**
 * The centre of the map is the same point as its marker. A span of 0.02 degrees of latitude is
 * roughly 2.2 km.
 */
const REGION = { ...PLACE.coordinate, latitudeDelta: 0.02, longitudeDelta: 0.02 };

/**
 * Only a positive number is taken as a time in milliseconds and written out in Vietnamese as
 * weekday, hour and minute, in the device's time zone. Anything else is turned into a string as it
 * is: a text stays unchanged, 0 becomes "0", and a missing time stays undefined.
 */
function describeTime(time: Invitation['time']): string | undefined {
  if (typeof time !== 'number' || time <= 0) return time?.toString();
  return new Date(time).toLocaleString('vi-VN', { weekday: 'long', hour: '2-digit', minute: '2-digit' });
}

/**
 * Children take the place of the text altogether, which lets the participants' row show avatars in
 * the same layout as the plain facts.
 */
function Fact({ icon, text, children }: { icon: ReactNode; text?: string | null; children?: ReactNode }) {
  return (
    <View style={styles.fact}>
      {icon}
      {children ?? <Text style={styles.factText}>{text}</Text>}
    </View>
  );
}

const ICON = { size: 24, color: ACCENT_DARK };

function Details({ id }: InvitationDetailsProps) {
  // Gives undefined both when the store has no invitation state and when the id isn't in it, so
  // the two cases look alike below.
  const invitation = useSelector((state: RootState) => state.invitationState?.invitationInfos.get(id));
  const userId = useSelector(selectUserId);
  const dispatch = useDispatch<Dispatch>();
  // This return has to stay below the hooks. The invitation can arrive between two renders, and
  // React needs the same hooks to be called in each.
  if (!invitation) {
    return (
      <View style={FULL_FLEX_CENTER_ALL}>
        <ActivityIndicator color={PRIMARY} />
      </View>
    );
  }
  // From here on the invitation exists, but its participants may still be missing. They then count
  // as an empty group, and the user as not having joined. Someone already among them gets a bar
  // without `onPress`, which is plain text; others get the filled bar that joins.
  const { title, description, ownerId, ownerName, ownerAvatarUrl, location, time, participants } = invitation;
  return (
    <View style={FULL_FLEX_WHITE_BACKGROUND}>
      <ScrollView style={FULL_FLEX} contentContainerStyle={styles.content}>
        <Text role="heading" aria-level={1} style={styles.title}>
          {title}
        </Text>
        <Text style={styles.description}>{description}</Text>
        <View style={styles.owner}>
          <Text style={styles.ownerLabel}>Chủ hẹn: </Text>
          <UserAvatar uri={ownerAvatarUrl} userId={ownerId} size={24} />
          <Text style={styles.ownerName}>{toInlineText(ownerName)}</Text>
        </View>
        <View style={styles.facts}>
          <Fact icon={<Entypo name="location" {...ICON} />} text={location} />
          <Fact icon={<Ionicons name="md-time" {...ICON} />} text={describeTime(time)} />
          <Fact icon={<Ionicons name="ios-people" {...ICON} />}>
            <AvatarGroup ids={participants?.toArray() ?? []} />
          </Fact>
        </View>
        <MapView region={REGION} markers={[PLACE]} style={styles.map} />
      </ScrollView>
      {userId && participants?.has(userId) ? (
        <InvitationEndBar text="Đã tham gia" />
      ) : (
        <InvitationEndBar text="Tham gia" isFilled onPress={() => dispatch(joinInvitation(id, userId))} />
      )}
    </View>
  );
}

/** An invitation and its participants. */
export class InvitationDetails extends BaseScreen<InvitationDetailsProps> {
  static options = (): Options => ({ layout: PORTRAIT_LAYOUT, topBar: VISIBLE_TOP_BAR });

  /**
   * Hooks can't be called in a class component, so the content lives in `Details` and the class
   * only supplies the screen options and the id.
   */
  override render() {
    return <Details id={this.props.id} />;
  }
}

const styles = StyleSheet.create({
  content: { gap: MARGIN_H_MEDIUM, paddingTop: MARGIN_H_MEDIUM },
  title: { ...FLATTEN_STYLES.h4Text, paddingHorizontal: MARGIN_H_MEDIUM, color: TEXT_BLACK_PRIMARY, textAlign: 'center' },
  description: { ...FLATTEN_STYLES.subtitle1Text, paddingHorizontal: MARGIN_H_MEDIUM, color: TEXT_BLACK_SECONDARY },
  owner: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'center', gap: MARGIN_H / 2 },
  ownerLabel: { ...FLATTEN_STYLES.subtitle1Text, color: TEXT_BLACK_SECONDARY },
  ownerName: { ...FLATTEN_STYLES.subtitle1Text, color: PRIMARY_DARK },
  facts: {
    marginHorizontal: MARGIN_H_MEDIUM,
    padding: MARGIN_H_MEDIUM,
    gap: MARGIN_V,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: BORDER,
    borderRadius: BORDER_RADIUS_LARGE,
  },
  fact: { flexDirection: 'row', alignItems: 'center', gap: MARGIN_H, minHeight: 32 },
  factText: { ...FLATTEN_STYLES.body1Text, flex: 1, color: TEXT_BLACK_PRIMARY },
  map: { width: '100%', aspectRatio: RATIO_WIDE },
});
