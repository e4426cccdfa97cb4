import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { UserAvatar } from 'common-components/people/UserAvatar';
import { UserName } from 'common-components/people/UserName';
import { TEXT_BLACK_PRIMARY } from 'common-components/theme/colors';
import { MARGIN_H_LARGE, MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FONT_WEIGHT_500_STYLE, FULL_FLEX_WHITE_BACKGROUND } from 'common-components/theme/styles';
import type { Options } from 'platform/navigation';
import { LoginCard } from 'zelto-app-base/login/LoginCard';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { PORTRAIT_LAYOUT, VISIBLE_TOP_BAR } from 'zelto-app-base/navigation/options';
import { getAccountInfo } from 'zelto-app-base/session/operations';
import { isLogin, selectToken, selectUserId } from 'zelto-app-base/session/selectors';
import { store } from 'zelto-app-base/store/store';
import { commonLabels } from 'zelto-app-base/strings/common';

function Profile() {
  const userId = useSelector(selectUserId);
  const token = useSelector(selectToken);
  return (
    <View style={styles.profile}>
      <UserAvatar userId={userId} token={token} size={120} />
      <UserName disabled numberOfLines={2} style={styles.name} />
    </View>
  );
}

function Menu() {
  return useSelector(isLogin) ? <Profile /> : <LoginCard />;
}

/** The last tab: the user's own profile, and what is used too rarely for a place of its own. */
export class MorePage extends BaseScreen {
  static options = (): Options => ({
    layout: PORTRAIT_LAYOUT,
    topBar: {
      ...VISIBLE_TOP_BAR,
      title: { component: { name: 'TextTitle', alignment: 'center', passProps: { text: commonLabels.menu } } },
    },
  });

  override onResume() {
    void store.dispatch(getAccountInfo());
  }

  override render() {
    return (
      <View style={FULL_FLEX_WHITE_BACKGROUND}>
        <Menu />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  profile: { ...FLATTEN_STYLES.fullFlexCenterAll, gap: MARGIN_H_MEDIUM, padding: MARGIN_H_LARGE },
  name: { ...FLATTEN_STYLES.h5Text, ...FONT_WEIGHT_500_STYLE, color: TEXT_BLACK_PRIMARY, textAlign: 'center' },
});
