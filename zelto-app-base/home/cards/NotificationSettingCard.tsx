/*
 * Shows one of two offers, depending on the notification permission in the store. Until the
 * permission is granted, a button either asks for it or opens the settings. The card keeps no
 * state of its own: when the stored status becomes authorized, the next render replaces the
 * request with the thanks.
 */
import { useDispatch, useSelector } from 'react-redux';
import { MaterialCommunityIcons } from 'common-components/icons/iconSets';
import { Offer, OFFER_ICON_SIZE, OfferButton, OfferMark } from 'common-components/offers/Offer';
import { PRIMARY, PRIMARY_DARK } from 'common-components/theme/colors';
import { screenSize } from 'platform/device';
import { openPermissionSettings, requestNotificationPermission } from 'zelto-app-base/permissions/operations';
import { selectNotificationPermission } from 'zelto-app-base/permissions/selectors';
import { PERMISSION_AUTHORIZED, PERMISSION_UNDETERMINED } from 'zelto-app-base/permissions/state';
import type { Dispatch } from 'zelto-app-base/store/types';
import { sentences, tutorials } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { CardPage, type HomeCardProps } from './CardPage';

/** Asks for permission to show notifications, and says thanks. */
export function NotificationSettingCard({ style }: HomeCardProps) {
  const permission = useSelector(selectNotificationPermission);
  const dispatch = useDispatch<Dispatch>();
  const { title, message, afterTurnOn } = tutorials.turnOnNotificationTutorial;
  // Picks both the label and the action of the button, so the two agree. Only an undetermined
  // status leads to a request; others that reach the button, such as denied or unavailable, lead
  // to the settings.
  const canAsk = permission === PERMISSION_UNDETERMINED;
  return (
    <CardPage style={style}>
      {permission === PERMISSION_AUTHORIZED ? (
        <Offer
          picture={<MaterialCommunityIcons name="bell-ring" size={Math.min(screenSize().width / 2, 200)} color={PRIMARY} />}
          message={afterTurnOn}
        />
      ) : (
        <Offer
          picture={
            <OfferMark>
              <MaterialCommunityIcons name="bell-outline" size={OFFER_ICON_SIZE} color={PRIMARY_DARK} />
            </OfferMark>
          }
          title={title}
          message={message}
        >
          <OfferButton
            text={canAsk ? sentences.turnOnNotifications : commonLabels.openSettings}
            onPress={() => dispatch(canAsk ? requestNotificationPermission() : openPermissionSettings())}
          />
        </Offer>
      )}
    </CardPage>
  );
}
