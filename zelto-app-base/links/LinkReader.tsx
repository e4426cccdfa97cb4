/*
 * Draws the reader for a linked page: a black bar with the page's title and host, and below it a
 * placeholder, the embedded page or its extracted text. `LinkReader` calls `useSite` once and
 * hands the result to both parts, so the bar and the body agree on the mode. `Content` then
 * chooses the layout from that mode and from whether there is an id. Without an id there are no
 * reactions or comments; with one, both modes get the reactions, but only the text is followed by
 * the comment list.
 */
import { useCallback, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { CommentSection } from 'common-components/comments/CommentSection';
import { CloseButton } from 'common-components/dialogs/CloseButton';
import { MaterialIcons } from 'common-components/icons/iconSets';
import { LoadFailure } from 'common-components/indicators/LoadFailure';
import { LoadingPlaceholder } from 'common-components/indicators/LoadingPlaceholder';
import { fitReactionButtons, InteractionBar } from 'common-components/reactions/InteractionBar';
import { TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import {
  BOTTOM_GAP,
  MARGIN_H,
  MARGIN_H_MEDIUM,
  MARGIN_V,
  NAV_BAR_BUTTON_SIZE,
  NAVIGATION_BAR_HEIGHT,
  STATUS_BAR_HEIGHT,
} from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FULL_FLEX, SCREEN_END_HEIGHT } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { open } from 'platform/links';
import { ScrollView } from 'platform/lists';
import { cssLength } from 'platform/styles';
import { WebView } from 'platform/webView';
import { getUrlInfo, shortenHost } from 'zelto-app-base/model/addresses';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { isBlank } from 'zelto-app-base/model/text';
import { hints } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { SiteText } from './SiteText';
import { useSite } from './useSite';
import type { WebPageProps } from './WebPage';

interface TopBarProps extends Pick<WebPageProps, 'link'> {
  /**
   * Undefined until the info of the page is there; the bar then shows the host alone.
   */
  title?: string;
  /** Whether only the text of the page is shown. */
  isText: boolean;
  onClose(): void;
}

/** Always shows whose page it is, since the page chooses its own title and may look like a part of the app. */
function TopBar({ link, title, isText, onClose }: TopBarProps) {
  // The host is taken from the address and not from the stored info, so it is shown even while the
  // page is loading. A title that is blank or merely repeats the host is left out.
  const { hostname = '' } = getUrlInfo(link);
  return (
    <View style={styles.bar}>
      <CloseButton appearanceType="icon" tintColor="white" size={20} style={styles.button} onPress={onClose} />
      <View style={styles.titles}>
        {isBlank(title) || title === hostname ? null : (
          <Text numberOfLines={1} style={styles.title}>
            {title}
          </Text>
        )}
        <Text style={[styles.title, styles.host]}>{shortenHost(hostname)}</Text>
      </View>
      {isText ? (
        <View style={styles.button} />
      ) : (
        <Touchable
          accessibilityLabel={commonLabels.openInBrowser}
          style={styles.button}
          onPress={() => void open(link).catch(() => undefined)}
        >
          <MaterialIcons name="open-in-new" size={NAV_BAR_BUTTON_SIZE} color="white" />
        </Touchable>
      )}
    </View>
  );
}

/** The original page. If it can't be embedded, offers to open it in the browser. */
function WholePage({ link, title }: Pick<WebPageProps, 'link'> & { title?: string }) {
  // Serves as the key of the web view. When it goes from 0 to 1, React discards the failed view
  // and mounts a new one, which starts loading from the beginning.
  const [attempt, setAttempt] = useState(0);
  // The updater form reads the latest count, so the callback needs no dependencies and stays the
  // same between renders.
  const retry = useCallback(async () => setAttempt((last) => last + 1), []);
  return (
    <WebView
      key={attempt}
      address={link}
      title={title}
      loading={<LoadingPlaceholder style={FULL_FLEX} />}
      error={<LoadFailure load={retry} style={FULL_FLEX} />}
      style={styles.page}
    />
  );
}

interface LinkReaderProps extends WebPageProps {
  /**
   * Also passed on as `routeKey` of the comment section.
   */
  componentId: string;
  /** Whether the screen is in front. */
  active: boolean;
  onClose(): void;
}

/**
 * The order of the checks matters: the first one also rules out missing info, which the branches
 * for the web page and the text rely on.
 */
function Content({ id, link, componentId, active, site }: LinkReaderProps & { site: ReturnType<typeof useSite> }) {
  const { info, mode, contents } = site;
  if (!info || mode === 'loading') {
    return (
      <View style={styles.loading}>
        {id ? <Text style={styles.hint}>{hints.writeYourCommentAboutThisPost}</Text> : null}
        <LoadingPlaceholder />
      </View>
    );
  }
  // Built once for both layouts: under the web page it is a fixed strip, while in the text layout
  // it belongs to the head of the comment list.
  const reactions = id ? (
    <InteractionBar
      id={id}
      componentId={componentId}
      reactionButtonSize={fitReactionButtons(DeviceInfo.screenWidth)}
      style={styles.reactions}
    />
  ) : null;
  // The web page fills the space above the reactions, whose bottom margin is at least
  // `SCREEN_END_HEIGHT`.
  if (mode === 'web') {
    return (
      <>
        <WholePage link={link} title={info.title} />
        {reactions ? <View style={styles.end}>{reactions}</View> : null}
      </>
    );
  }
  const text = <SiteText info={info} contents={contents} />;
  // Without an id there is no thread to show, so the text needs a scroll view of its own.
  if (!id) {
    return (
      <ScrollView>
        {text}
        <View style={{ height: BOTTOM_GAP }} />
      </ScrollView>
    );
  }
  // Passed to the comment section as its list header, so no second scroll view is wrapped around
  // the text here.
  const head = (
    <View style={styles.head}>
      {text}
      {reactions}
    </View>
  );
  return <CommentSection threadId={id} active={active} routeKey={componentId} maxLength={Infinity} ListHeaderComponent={head} />;
}

/** Shows a linked page: its text if available, otherwise the original page. */
export function LinkReader(props: LinkReaderProps) {
  const { link, active, onClose } = props;
  const site = useSite(link, active);
  return (
    <View style={styles.screen}>
      <TopBar link={link} title={site.info?.title} isText={site.mode === 'text'} onClose={onClose} />
      <Content {...props} site={site} />
    </View>
  );
}

/**
 * Added to both the minimum height and the top padding of the bar, so the room for its content
 * stays the same. With a status bar of 24 and a navigation bar of 56, the bar is at least 80 high,
 * and 56 remain below the padding.
 */
const BAR_START = DeviceInfo.hasModalCards ? 0 : STATUS_BAR_HEIGHT;

/**
 * `button` has a fixed width because the bar puts an empty view of that style in place of the
 * browser button when text is shown. Without it the centred title would shift to the right.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: 'white' },
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: NAVIGATION_BAR_HEIGHT + BAR_START,
    paddingTop: BAR_START,
    paddingHorizontal: MARGIN_H,
    backgroundColor: 'black',
  },
  button: { ...FLATTEN_STYLES.centerAllContainer, width: 28, minHeight: 28, marginHorizontal: MARGIN_H },
  titles: { flex: 1 },
  title: { ...FLATTEN_STYLES.captionText, color: 'white', textAlign: 'center' },
  host: { fontSize: 11, opacity: 0.8 },
  loading: { ...FLATTEN_STYLES.centerAllContainer, flex: 1, gap: 2 * MARGIN_V, padding: 2 * MARGIN_H_MEDIUM },
  hint: { ...FLATTEN_STYLES.captionText, color: TEXT_BLACK_SECONDARY, textAlign: 'center' },
  page: { backgroundColor: 'white' },
  reactions: { paddingHorizontal: 12, paddingVertical: MARGIN_V, backgroundColor: 'white' },
  end: { marginBottom: cssLength(`max(${MARGIN_V}px, ${SCREEN_END_HEIGHT})`) },
  head: { marginBottom: MARGIN_V },
});
