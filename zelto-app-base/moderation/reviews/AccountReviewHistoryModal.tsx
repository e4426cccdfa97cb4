/*
 * Lists the accounts already decided on, each with a button that puts it back in the queue. The
 * rows come from the review map in the store. A press dispatches a plain action, the reducer
 * clears `reviewed` while keeping the rest of the review, and the row then leaves the list.
 * './slices' is imported for its side effect: it adds the reducer that holds this map.
 */
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { DialogContainer } from 'common-components/dialogs/DialogContainer';
import { MaterialCommunityIcons, MaterialIcons } from 'common-components/icons/iconSets';
import {
  BORDER,
  HOT_COLOR,
  PRIMARY,
  PRIMARY_DARK,
  TEXT_BLACK_HINT_DISABLE,
  TEXT_BLACK_PRIMARY,
} from 'common-components/theme/colors';
import { MARGIN_H, MARGIN_V, PADDING_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FULL_FLEX } from 'common-components/theme/styles';
import { List } from 'platform/lists';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { dismissModal } from 'zelto-app-base/navigation/presentation';
import type { Dispatch } from 'zelto-app-base/store/types';
import { toInlineText } from 'zelto-app-base/model/text';
import { appStrings } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { ReviewedPicture } from './ReviewedPicture';
import { listReviewedAccounts, selectAccountReviewMap } from './selectors';
import './slices';
import { type AccountReview, putBackAccountReviewToInReview, type ReviewStatus } from './state';

/**
 * Anything but 'approved' is drawn as rejected, even an undefined status. The rows listed here
 * have been through a decision, and the reducer then sets the status on each field, so undefined
 * isn't expected.
 */
function StatusIcon({ status }: { status?: ReviewStatus }) {
  const isApproved = status === 'approved';
  // The icons have no text of their own, so the label tells screen readers which decision was
  // made.
  return (
    <View role="img" aria-label={isApproved ? commonLabels.approve : commonLabels.reject} style={styles.status}>
      {isApproved ? (
        <MaterialCommunityIcons name="checkbox-marked" size={22} color={PRIMARY} />
      ) : (
        <MaterialIcons name="error" size={22} color={HOT_COLOR} />
      )}
    </View>
  );
}

/** Only the first reviewed field is shown. */
function ReviewedAccount({ token, fields }: AccountReview) {
  const dispatch = useDispatch<Dispatch>();
  // `fields` is null if a decision was stored for a token that wasn't in the map, because the
  // reducer then starts from an empty review.
  const field = fields?.[0];
  const isName = field?.type === 'display_name';
  // Draws nothing without a field or for a field of another type. Past this line, a field that
  // isn't a name is surely a picture, so its content can be used as a media code below.
  if (!field || (!isName && field.type !== 'avatar_media_code')) return null;
  return (
    <View style={styles.row}>
      <StatusIcon status={field.status} />
      <View style={FULL_FLEX}>
        {isName ? (
          <Text style={styles.name}>{toInlineText(field.content)}</Text>
        ) : (
          <ReviewedPicture mediaCode={field.content} size={72} />
        )}
      </View>
      <BorderedButton
        text={appStrings.reReview}
        textColor="white"
        backgroundColor={PRIMARY_DARK}
        borderColor={PRIMARY_DARK}
        onPress={() => dispatch(putBackAccountReviewToInReview(token))}
      />
    </View>
  );
}

function ReviewedAccounts() {
  // The selector returns the map itself and the list is derived outside it. Redrawing thus depends
  // on the map, which the reducer replaces on a change, and not on the identity of a derived
  // array.
  const reviews = listReviewedAccounts(useSelector(selectAccountReviewMap));
  // Covers both a missing map and a map in which no account is decided, since the list is empty in
  // both cases.
  if (!reviews.length) return <Text style={styles.end}>{commonLabels.endOfContent}</Text>;
  return (
    <List
      style={FULL_FLEX}
      contentContainerStyle={styles.list}
      data={reviews}
      keyOf={({ token }) => token}
      renderItem={(review) => <ReviewedAccount {...review} />}
    />
  );
}

/** The accounts that the reviewer has decided on since the app started. Each can be reviewed again. */
export class AccountReviewHistoryModal extends BaseScreen {
  /**
   * An arrow function, so that `this` is still the screen when the dialog calls it.
   */
  private readonly close = () => dismissModal(this.props.componentId);

  override isModal(): boolean {
    return true;
  }

  override render() {
    return (
      <DialogContainer appearance="default" title={appStrings.reviewAccount} onDismiss={this.close}>
        <ReviewedAccounts />
      </DialogContainer>
    );
  }
}

const styles = StyleSheet.create({
  list: { paddingHorizontal: MARGIN_H },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: MARGIN_H,
    minHeight: 56,
    paddingVertical: PADDING_V,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: BORDER,
  },
  status: { ...FLATTEN_STYLES.centerAllContainer, width: 24, height: 24 },
  name: { ...FLATTEN_STYLES.h5Text, color: TEXT_BLACK_PRIMARY },
  end: {
    ...FLATTEN_STYLES.body1Text,
    margin: 2 * MARGIN_V,
    color: TEXT_BLACK_HINT_DISABLE,
    textAlign: 'center',
  },
});
