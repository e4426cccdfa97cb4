/*
 * Chooses between a request for the location permission, a waiting state and the reading itself.
 * The permission in the store decides first; only when it is granted does the air info matter.
 * Body and footer are chosen by two separate switches over the same permission, so a new
 * permission state has to be considered in both. Loading is started by dispatched operations, and
 * the results come back through the selectors, not through their promises.
 */
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Entypo, MaterialIcons } from 'common-components/icons/iconSets';
import { LoadingIndicator } from 'common-components/indicators/LoadingIndicator';
import { Offer, OfferButton } from 'common-components/offers/Offer';
import { LOCATION_COLOR } from 'common-components/theme/colors';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { screenSize } from 'platform/device';
import { getAirVisualInfo, getLocation } from 'zelto-app-base/airQuality/operations';
import { selectAirInfo, selectLocation } from 'zelto-app-base/airQuality/selectors';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { openPermissionSettings, requestPermission } from 'zelto-app-base/permissions/operations';
import { selectLocationPermission } from 'zelto-app-base/permissions/selectors';
import {
  PERMISSION_AUTHORIZED,
  PERMISSION_DENIED,
  PERMISSION_RESTRICTED,
  PERMISSION_UNAVAILABLE,
  PERMISSION_UNDETERMINED,
  PermissionTypes,
} from 'zelto-app-base/permissions/state';
import type { Dispatch, ThunkAction } from 'zelto-app-base/store/types';
import { airVisualStrings } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { AirReading } from './AirReading';
import { CardHeader, CardPage, type HomeCardProps } from './CardPage';

/** How long to wait for a reading before showing an error. */
const PATIENCE = 15 * TIME_SEC;

/** Loads the air quality again. If the position is unknown, it looks for that first. */
function refresh(): ThunkAction<Promise<void>> {
  return (dispatch, getState) => dispatch(selectLocation(getState())?.latitude ? getAirVisualInfo() : getLocation());
}

/**
 * Shows a spinner until PATIENCE has passed, then the error text in its place. Nothing sets isLate
 * back to false, so a new wait needs a new instance; the parent gets one by changing the key.
 */
function Waiting() {
  const [isLate, setLate] = useState(false);
  useEffect(() => {
    const timer = setTimeout(setLate, PATIENCE, true);
    return () => clearTimeout(timer);
  }, []);
  return <Offer message={isLate ? airVisualStrings.error : undefined}>{isLate ? null : <LoadingIndicator />}</Offer>;
}

/**
 * The presence of onPress also decides the look: with it the badge is a button with a direction
 * icon, without it a disabled mark with a crossed-out location.
 */
interface LocationRequestProps {
  /** Undefined if the phone can't determine its position. */
  onPress?(): void;
  hint: string;
}

function LocationRequest({ onPress, hint }: LocationRequestProps) {
  // On a screen 390 wide the badge measures 130 and its icon 65. A radius as large as the side is
  // more than enough for a circle.
  const size = screenSize().width / 3;
  return (
    <Offer
      picture={
        <Touchable
          disabled={!onPress}
          accessibilityRole={onPress ? 'button' : 'none'}
          accessibilityLabel={onPress ? airVisualStrings.requestLocation : undefined}
          style={[styles.badge, { width: size, height: size, borderRadius: size }]}
          onPress={onPress}
        >
          {onPress ? (
            <Entypo name="direction" size={size / 2} color="white" />
          ) : (
            <MaterialIcons name="location-off" size={size / 2} color="white" />
          )}
        </Touchable>
      }
      title={airVisualStrings.requestLocation}
      message={hint}
    />
  );
}

/** Shows the air quality at the user's position, and asks for permission to find it. */
export function AirVisualCard({ style }: HomeCardProps) {
  const permission = useSelector(selectLocationPermission);
  const airInfo = useSelector(selectAirInfo);
  const dispatch = useDispatch<Dispatch>();
  // Counts the presses on refresh and serves only as the key of Waiting.
  const [attempts, setAttempts] = useState(0);
  // Asks once when the card mounts, whatever the permission is. The void matters: an effect may
  // return only a cleanup function, not the promise of the dispatch.
  useEffect(() => void dispatch(getAirVisualInfo()), [dispatch]);

  // Shared by the badge in the body and the button in the footer, so that both do the same.
  const ask = () => void dispatch(requestPermission(PermissionTypes.location));
  const openSettings = () => void dispatch(openPermissionSettings());
  // The new key, say 1 after 0, replaces Waiting, which brings back the spinner and restarts its
  // timer even if the error was already showing.
  function tryAgain() {
    setAttempts(attempts + 1);
    void dispatch(refresh());
  }

  function renderBody() {
    const { permissionDenied, permissionRestricted, permissionUndetermined } = airVisualStrings.hints;
    switch (permission) {
      case PERMISSION_UNAVAILABLE:
        return <LocationRequest hint={permissionRestricted} />;
      case PERMISSION_UNDETERMINED:
        return <LocationRequest hint={permissionUndetermined} onPress={ask} />;
      case PERMISSION_RESTRICTED:
      case PERMISSION_DENIED:
        return <LocationRequest hint={permissionDenied} onPress={openSettings} />;
      case PERMISSION_AUTHORIZED:
        // A reading in the store is shown at once, without passing through the waiting state.
        return airInfo ? <AirReading {...airInfo} /> : <Waiting key={attempts} />;
      default:
        return <Offer />;
    }
  }

  function renderButton() {
    switch (permission) {
      case PERMISSION_UNAVAILABLE:
        // Without a footer CardPage leaves the covered space at the end to the body.
        return null;
      case PERMISSION_UNDETERMINED:
        return <OfferButton text={airVisualStrings.turnOnLocationPermission} onPress={ask} />;
      case PERMISSION_DENIED:
        return <OfferButton text={commonLabels.openSettings} onPress={openSettings} />;
      case PERMISSION_AUTHORIZED:
        // Offered from the start of the wait, not just after the error, and gone as soon as there
        // is a reading.
        return airInfo ? null : <OfferButton text={airVisualStrings.refreshInfo} onPress={tryAgain} />;
      default:
        return <OfferButton text={airVisualStrings.getIssues} disabled />;
    }
  }

  return (
    <CardPage style={style} footer={renderButton()}>
      <CardHeader text={airVisualStrings.airVisualTitle} />
      {renderBody()}
    </CardPage>
  );
}

const styles = StyleSheet.create({
  badge: { ...FLATTEN_STYLES.centerAllContainer, backgroundColor: LOCATION_COLOR },
});
