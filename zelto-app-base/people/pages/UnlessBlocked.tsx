import { Fragment, type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { PrimaryButton } from 'common-components/buttons/PrimaryButton';
import { Feather } from 'common-components/icons/iconSets';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { getUserProfiles, unblockUsers } from 'zelto-app-base/people/operations';
import { selectContacts } from 'zelto-app-base/people/selectors';
import { selectPerson } from 'zelto-app-base/session/selectors';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';

interface NoticeProps {
  iconSize: number;
  text: string;
  children?: ReactNode;
}

function Notice({ iconSize, text, children }: NoticeProps) {
  return (
    <View style={styles.notice}>
      <Feather name="alert-triangle" size={iconSize} color={TEXT_BLACK_SECONDARY} />
      <Text style={styles.text}>{text}</Text>
      {children}
    </View>
  );
}

/** Shows a person's content unless one of the two has blocked the other. The user can unblock the person here. */
export function UnlessBlocked({ id, children }: { id: string; children: ReactNode }) {
  const dispatch = useDispatch<Dispatch>();
  const person = useSelector(selectPerson);
  const isBlocked = useSelector((state: RootState) => selectContacts(state)?.get(id)?.blocked);
  const isBlocking = useSelector((state: RootState) => selectContacts(state)?.get(id)?.blocking);
  const [isUnblocking, setUnblocking] = useState(false);
  // always reload the profile: it looks recent because of the visit, but the other person may have blocked or unblocked
  // the user
  useEffect(() => void dispatch(getUserProfiles({ ids: [id], refresh: true })), [dispatch, id, person]);

  async function unblock() {
    setUnblocking(true);
    await dispatch(unblockUsers([id]));
    setUnblocking(false);
  }

  if (isBlocked) return <Notice iconSize={64} text={commonLabels.contentNotFound} />;
  // wait for the service, which returns no content of a blocked person
  const isShown = !isBlocking && !isUnblocking;
  // signing out removes all loaded content, so load it again after the next sign-in
  if (isShown) return <Fragment key={person}>{children}</Fragment>;
  return (
    <Notice iconSize={72} text={commonLabels.personIsBlocked}>
      <PrimaryButton text={commonLabels.unblock} isBusy={isUnblocking} onPress={() => void unblock()} />
    </Notice>
  );
}

const styles = StyleSheet.create({
  notice: { ...FLATTEN_STYLES.fullFlexCenterAll, gap: MARGIN_H_MEDIUM, padding: MARGIN_H_MEDIUM },
  text: { ...FLATTEN_STYLES.body1Text, color: TEXT_BLACK_SECONDARY, textAlign: 'center' },
});
