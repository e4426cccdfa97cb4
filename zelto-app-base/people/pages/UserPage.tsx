import { StyleSheet } from 'react-native';
import { UserSummaryCard } from 'common-components/people/UserSummaryCard';
import { MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import type { Options } from 'platform/navigation';
import { VerticalList } from 'zelto-app-base/feed/VerticalList';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { PORTRAIT_LAYOUT, VISIBLE_TOP_BAR } from 'zelto-app-base/navigation/options';
import { getUserProfiles } from 'zelto-app-base/people/operations';
import { store } from 'zelto-app-base/store/store';

export interface UserPageProps {
  id: string;
  /** Who was signed in when it was opened. */
  accountId?: string | null;
}

/** A person, and what they have posted. */
export class UserPage extends BaseScreen<UserPageProps> {
  static options = ({ id }: UserPageProps): Options => ({
    layout: PORTRAIT_LAYOUT,
    topBar: { ...VISIBLE_TOP_BAR, title: { component: { name: 'UserPageTitle', alignment: 'center', passProps: { id } } } },
  });

  override onCreate(): void {
    void store.dispatch(getUserProfiles({ ids: [this.props.id] }));
  }

  override render() {
    const { id, componentId } = this.props;
    return (
      <VerticalList
        pageId={id}
        active={this.isAppeared()}
        routeKey={componentId}
        componentId={componentId}
        ListHeaderComponent={<UserSummaryCard id={id} componentId={componentId} fullNameHidden style={styles.card} />}
      />
    );
  }
}

const styles = StyleSheet.create({ card: { padding: MARGIN_H_MEDIUM, backgroundColor: 'white' } });
