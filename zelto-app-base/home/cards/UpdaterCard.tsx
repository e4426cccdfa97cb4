/*
 * Offers the waiting update on a page with a single button, which saves the store and restarts the
 * app at most once while the card is mounted.
 */
import { useRef } from 'react';
import { MaterialCommunityIcons } from 'common-components/icons/iconSets';
import { Offer, OFFER_ICON_SIZE, OfferButton, OfferMark } from 'common-components/offers/Offer';
import { PRIMARY_DARK } from 'common-components/theme/colors';
import { restart } from 'platform/updates';
import { flushReduxStore } from 'zelto-app-base/store/persistence';
import { hints, titleStrings } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { CardPage, type HomeCardProps } from './CardPage';

/** Offers to restart the app now with the update that is ready. */
export function UpdaterCard({ style }: HomeCardProps) {
  // A ref changes at once, without waiting for a render, so a second quick tap already sees true.
  // Nothing sets it back.
  const isRestarting = useRef(false);

  function update() {
    if (isRestarting.current) return;
    isRestarting.current = true;
    // Has to come before the restart, which ends the run that holds this state in memory.
    flushReduxStore();
    restart();
  }

  return (
    <CardPage style={style}>
      <Offer
        picture={
          <OfferMark>
            <MaterialCommunityIcons name="update" size={OFFER_ICON_SIZE} color={PRIMARY_DARK} />
          </OfferMark>
        }
        title={titleStrings.updateZelto}
        message={hints.keepUpdateZelto}
      >
        <OfferButton text={commonLabels.update} onPress={update} />
      </Offer>
    </CardPage>
  );
}
