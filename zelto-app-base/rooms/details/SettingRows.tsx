/*
 * Offers the setting rows of a conversation's details, each a `DetailRow` that dispatches a thunk
 * or action when pressed. The rows hold no state of their own: the mute row reads the conversation
 * it is given, the autoplay row selects its mode from the store, and the profile row depends on
 * its props alone. A changed setting therefore shows up through new props or a new store value.
 */
import { useDispatch, useSelector } from 'react-redux';
import { AppIcon } from 'common-components/icons/AppIcon';
import { MaterialCommunityIcons, MaterialIcons } from 'common-components/icons/iconSets';
import { BADGE_COLOR, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { muteConversation } from 'zelto-app-base/chat/conversations/muting';
import { showConversationChatcamAutoplayOptions } from 'zelto-app-base/chat/conversations/options';
import { selectChatcamAutoplayMode } from 'zelto-app-base/chat/conversations/selectors';
import { getHhMmDdMm } from 'zelto-app-base/model/dates';
import { lookUp } from 'zelto-app-base/model/lookUp';
import type { ConversationInfo, ConversationSettings } from 'zelto-app-base/model/records';
import { openUserPage } from 'zelto-app-base/people/openers';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { muteSettingStrings } from 'zelto-app-base/strings/chat';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';
import { DetailRow } from './DetailRow';

const ICON = { size: 24, color: TEXT_BLACK_SECONDARY };

/** Opens the profile of the partner in a private conversation. */
export function ProfileRow({ partnerId, componentId }: { partnerId?: string; componentId: string }) {
  // Without a partner id the row stays visible but disabled, as there is no profile to open.
  const dispatch = useDispatch<Dispatch>();
  return (
    <DetailRow
      icon={<MaterialIcons name="person" {...ICON} />}
      title={commonLabels.viewProfile}
      disabled={!partnerId}
      onPress={() => dispatch(openUserPage({ componentId, id: partnerId }))}
    />
  );
}

/**
 * The sign of `muteInMs` picks the text. Missing or 0 means not muted and gives undefined, -1
 * gives the "until turned off" text, and 3600000 gives the "until" word followed by the formatted
 * `mutedUntil`. The duration itself is never shown.
 */
function describeMute({ muteInMs = 0, mutedUntil }: ConversationSettings): string | undefined {
  if (!muteInMs) return undefined;
  return muteInMs < 0 ? muteSettingStrings.muteUntilTurnOn : `${muteSettingStrings.until} ${getHhMmDdMm(mutedUntil)}`;
}

export function MuteRow({ conversation: { id, settings } }: { conversation: ConversationInfo }) {
  const dispatch = useDispatch<Dispatch>();
  // This one value drives icon, title and detail text, so they can't disagree. In the icon the
  // badge colour is spread after `ICON` and so replaces its grey.
  const value = describeMute(settings);
  return (
    <DetailRow
      icon={<MaterialCommunityIcons {...ICON} {...(value ? { name: 'bell-off', color: BADGE_COLOR } : { name: 'bell' })} />}
      title={value ? muteSettingStrings.muted : muteSettingStrings.setMute}
      value={value}
      onPress={() => dispatch(muteConversation(id))}
    />
  );
}

/** Setting for when the members' cameras play automatically. */
export function AutoplayRow({ conversationId }: { conversationId: string }) {
  const dispatch = useDispatch<Dispatch>();
  const mode = useSelector((state: RootState) => selectChatcamAutoplayMode(state, conversationId));
  // Only these two modes have a label of their own; a mode that isn't found here is shown as off.
  const modes = { always: commonLabels.always, wifi: commonLabels.wifiOnly };
  return (
    <DetailRow
      icon={<AppIcon name="chatcam" {...ICON} />}
      title={commonSentences.chatcamAutoplay}
      value={lookUp(modes, mode) ?? commonLabels.off}
      onPress={() => dispatch(showConversationChatcamAutoplayOptions({ conversationId }))}
    />
  );
}
