/*
 * Shows either a card that asks for a permission or, once there is nothing to ask, the children.
 * The status comes from the store, so when a request or a visit to the settings changes it there,
 * the component renders again and moves on without a callback. The set-up pages put their real
 * content in the children, which are mounted only at that point.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Offer, OfferButton } from 'common-components/offers/Offer';
import { TEXT_BLACK_HINT_DISABLE } from 'common-components/theme/colors';
import { MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { CARD_SHADOW_CONTAINER } from 'common-components/theme/styles';
import { screenSize } from 'platform/device';
import type { IconComponent } from 'platform/icons';
import { openPermissionSettings, requestPermission } from 'zelto-app-base/permissions/operations';
import {
  PERMISSION_DENIED,
  PERMISSION_UNDETERMINED,
  type PermissionKind,
  PermissionTypes,
} from 'zelto-app-base/permissions/state';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { tutorials } from 'zelto-app-base/strings/app';

/**
 * `Icon` is inferred from `iconSet` alone. `NoInfer` keeps the icon names from widening it, so a
 * name that the set lacks is a type error.
 */
interface PermissionStepProps<Icon extends string> {
  kind: PermissionKind;
  iconSet: IconComponent<Icon>;
  icon: NoInfer<Icon>;
  hint: string;
  /** Icon for a refused permission, which only the phone's settings can change. */
  deniedIcon?: NoInfer<Icon>;
  deniedHint: string;
  /** Label of the button. */
  action: string;
  /** Shown when nothing is left to ask for. */
  children: ReactNode;
}

/** Asks a new user for one permission. */
export function PermissionStep<Icon extends string>(props: PermissionStepProps<Icon>) {
  // Without a `deniedIcon` the same icon serves both cases.
  const { kind, iconSet: Icon, icon, hint, deniedIcon = icon, deniedHint, action, children } = props;
  const dispatch = useDispatch<Dispatch>();
  const status = useSelector((state: RootState) => state.permissionState[kind]);
  const isDenied = status === PERMISSION_DENIED;
  // Any status other than denied or undetermined shows the children. That includes unavailable, so
  // a device without the feature doesn't get stuck here.
  if (!isDenied && status !== PERMISSION_UNDETERMINED) return children;
  return (
    <View style={styles.card}>
      <Offer
        picture={<Icon name={isDenied ? deniedIcon : icon} size={screenSize().width / 4} color={TEXT_BLACK_HINT_DISABLE} />}
        message={isDenied ? deniedHint : hint}
      >
        <OfferButton
          text={isDenied ? tutorials.openSettings : action}
          onPress={() => void dispatch(isDenied ? openPermissionSettings() : requestPermission(PermissionTypes[kind]))}
        />
      </Offer>
    </View>
  );
}

const styles = StyleSheet.create({ card: { ...CARD_SHADOW_CONTAINER, flex: 1, margin: MARGIN_H_MEDIUM } });
