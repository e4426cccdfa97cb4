import { StyleSheet, View } from 'react-native';
import { BLACK_5 } from 'common-components/theme/colors';
import { MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import type { Options, TopBarOptions } from 'platform/navigation';
import { CONVERSATION_PAGE, HOME_PAGE } from 'zelto-app-base/model/screenNames';
import { BaseScreen, type ScreenProps } from 'zelto-app-base/navigation/BaseScreen';
import { PORTRAIT_LAYOUT, VISIBLE_TOP_BAR } from 'zelto-app-base/navigation/options';
import { commonLabels } from 'zelto-app-base/strings/common';

/** They fade towards the end, as a list does that is still on its way. */
const ROWS = [1, 0.85, 0.7, 0.55, 0.4, 0.28, 0.16];

function Rows() {
  return (
    <View style={styles.list}>
      {ROWS.map((opacity, index) => (
        <View key={opacity} style={[styles.row, { opacity }]}>
          <View style={styles.avatar} />
          <View style={styles.lines}>
            <View style={[styles.line, { width: index % 2 ? '38%' : '52%' }]} />
            <View style={[styles.thinLine, { width: index % 3 ? '84%' : '70%' }]} />
          </View>
        </View>
      ))}
    </View>
  );
}

function Card() {
  return (
    <View style={styles.card}>
      <View style={styles.row}>
        <View style={styles.avatar} />
        <View style={styles.lines}>
          <View style={[styles.line, { width: '46%' }]} />
          <View style={[styles.thinLine, { width: '28%' }]} />
        </View>
      </View>
      <View style={styles.picture} />
      <View style={styles.text}>
        <View style={[styles.thinLine, { width: '92%' }]} />
        <View style={[styles.thinLine, { width: '64%' }]} />
      </View>
    </View>
  );
}

function createTopBar(componentId: string): TopBarOptions {
  if (componentId === HOME_PAGE) return { title: { component: { name: 'IconTitle' } } };
  const text = componentId === CONVERSATION_PAGE ? commonLabels.messages : commonLabels.chatRooms;
  return { title: { component: { name: 'TextTitle', passProps: { text }, alignment: 'center' } } };
}

/** Stands in a tab for as long as there is nothing to show: the outline of what is to come. */
export class TabPlaceholder extends BaseScreen {
  static options = ({ componentId }: ScreenProps): Options => ({
    layout: PORTRAIT_LAYOUT,
    topBar: { ...VISIBLE_TOP_BAR, ...createTopBar(componentId) },
  });

  override render() {
    return this.props.componentId === HOME_PAGE ? <Card /> : <Rows />;
  }
}

const styles = StyleSheet.create({
  list: { flex: 1, overflow: 'hidden', paddingHorizontal: MARGIN_H_MEDIUM, backgroundColor: 'white' },
  row: { flexDirection: 'row', alignItems: 'center', paddingVertical: 12, gap: 12 },
  avatar: { width: 48, height: 48, borderRadius: 24, backgroundColor: BLACK_5 },
  lines: { flex: 1, gap: 10 },
  text: { gap: 10, paddingVertical: 8 },
  line: { height: 14, borderRadius: 7, backgroundColor: BLACK_5 },
  thinLine: { height: 10, borderRadius: 5, backgroundColor: BLACK_5 },
  card: {
    flex: 1,
    margin: MARGIN_H_MEDIUM,
    padding: MARGIN_H_MEDIUM,
    borderRadius: 12,
    backgroundColor: 'white',
  },
  picture: { flex: 1, marginVertical: 12, borderRadius: 8, backgroundColor: BLACK_5 },
});
