/*
 * Shows requests in a dialog as a scrolling list, or a short text when there are none. The caller
 * supplies the title, a selector and a renderer. Each selected request is turned into the common
 * card props and passed to the renderer together with the request itself, so the sheet needs to
 * know nothing about the answer buttons.
 */
import type { OrderedMap } from 'immutable';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import type { RequestCardProps } from 'common-components/chat/live/RequestCard';
import { DialogContainer } from 'common-components/dialogs/DialogContainer';
import { APP_BACKGROUND, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { BORDER_RADIUS_MEDIUM, MARGIN_H, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { List } from 'platform/lists';
import type { ChatcamRequest } from 'zelto-app-base/live/state';
import { dismissModal } from 'zelto-app-base/navigation/presentation';
import { openUserPage } from 'zelto-app-base/people/openers';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { SHEET } from './sheetStyle';

/**
 * Only an estimate for the list. The cards aren't forced to this height.
 */
const CARD_HEIGHT = 140;

interface RequestSheetProps<Request> {
  /** Id of the screen. */
  componentId: string;
  title: string;
  /**
   * Runs on store changes and should return the same map while the requests are unchanged, or the
   * sheet renders again for nothing. Null and an empty map both lead to the empty text.
   */
  selectRequests(state: RootState): OrderedMap<string, Request> | null;
  renderCard(card: RequestCardProps, request: Request): ReactNode;
}

/** A list of requests to the user, each with its own answer buttons. */
export function RequestSheet<Request extends ChatcamRequest>(props: RequestSheetProps<Request>) {
  const { componentId, title, selectRequests, renderCard } = props;
  const requests = useSelector(selectRequests);
  const dispatch = useDispatch<Dispatch>();
  const openTheirPage = (id: string) => dispatch(openUserPage({ id }));
  return (
    <DialogContainer appearance="default" contentContainerStyle={SHEET} title={title} onDismiss={() => dismissModal(componentId)}>
      {requests?.size ? (
        <List
          data={[...requests.values()]}
          keyOf={({ id }) => id}
          renderItem={(request) => {
            // The id serves as the list key and as the card's `messageId`, so it must be unique
            // among the requests.
            const { id, senderId, createdTimeMs } = request;
            const card = { messageId: id, owner: senderId, createdTimeMs, style: styles.card, onPress: openTheirPage };
            return <View style={styles.row}>{renderCard(card, request)}</View>;
          }}
          estimatedItemSize={CARD_HEIGHT}
          style={styles.body}
          contentContainerStyle={styles.list}
        />
      ) : (
        <View style={[styles.body, FLATTEN_STYLES.centerAllContainer]}>
          <Text style={styles.nobody}>{commonLabels.emptyList}</Text>
        </View>
      )}
    </DialogContainer>
  );
}

/**
 * Two neighbouring rows add up to a gap of one `MARGIN_V`, and the padding of the list gives the
 * same distance at its ends.
 */
const styles = StyleSheet.create({
  body: { flex: 1, backgroundColor: APP_BACKGROUND },
  list: { paddingVertical: MARGIN_V / 2 },
  row: { paddingHorizontal: MARGIN_H, paddingVertical: MARGIN_V / 2 },
  card: { padding: 2 * MARGIN_H, borderRadius: BORDER_RADIUS_MEDIUM, backgroundColor: 'white' },
  nobody: { ...FLATTEN_STYLES.body1Text, color: TEXT_BLACK_SECONDARY },
});
