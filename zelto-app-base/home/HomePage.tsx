/*
 * Hosts HomeCards as a screen and connects it to the life cycle, the back button and links. Other
 * code reaches the cards through the registered deck handle, and the screen itself through a ref.
 * Links that arrive before the screen has first resumed are opened after a delay, later ones at
 * once.
 */
import { createRef } from 'react';
import { runOperation } from 'common-components/registries';
import { minimizeApp } from 'common-components/device/nativeDevice';
import { alert } from 'platform/dialogs';
import { logEvent } from 'platform/events';
import { launchLink, onLink } from 'platform/links';
import type { Options } from 'platform/navigation';
import type { Subscription } from 'platform/subscription';
import { EVENT_LOG_OPEN_FROM_FB } from 'zelto-app-base/model/analytics';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { BaseScreen, type ScreenProps } from 'zelto-app-base/navigation/BaseScreen';
import {
  createPublicCamButton,
  createSearchZeltoButton,
  createVideoListButton,
  PORTRAIT_LAYOUT,
  VISIBLE_TOP_BAR,
} from 'zelto-app-base/navigation/options';
import { store } from 'zelto-app-base/store/store';
import { alertStrings } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { markHomeRefreshed, registerHomeDeck, scrollHomeToIndex } from './deckHandle';
import { HomeCards, type HomeCardsHandle } from './HomeCards';
import { changePage } from './operations';

/** How long a link that started the app waits until the screen is ready, in ms. */
const LINK_DELAY = 800;

/** Reads the post id from a link such as "zelto://vop/ID?query". */
function readPostId(address: string | null | undefined): string | undefined {
  const [path = ''] = (address ?? '').replace('zelto://', '').split('?');
  const parts = path.split('/').map((part) => part.trim());
  const [kind, id] = parts;
  if (parts.length !== 2 || !kind || !id) return undefined;
  // Logged for each link with two parts, even if its kind isn't "vop" and nothing opens.
  logEvent(EVENT_LOG_OPEN_FROM_FB);
  return kind === 'vop' ? id : undefined;
}

/** The Home tab. */
export class HomePage extends BaseScreen {
  static options = (): Options => ({
    layout: PORTRAIT_LAYOUT,
    topBar: {
      ...VISIBLE_TOP_BAR,
      title: {
        component: {
          name: 'IconTitle',
          alignment: 'center',
          passProps: { text: commonLabels.homePage, onPress: () => scrollHomeToIndex(0, true) },
        },
      },
      ...(DeviceInfo.isIos
        ? { leftButtons: [createVideoListButton()], rightButtons: [createPublicCamButton(), createSearchZeltoButton()] }
        : { rightButtons: [createPublicCamButton(), createVideoListButton(), createSearchZeltoButton()] }),
    },
  });

  private readonly cards = createRef<HomeCardsHandle>();
  private links?: Subscription;
  private linkTimer?: ReturnType<typeof setTimeout>;
  /** Whether the screen has been shown. Only then can other screens open on top. */
  private isReady = false;

  constructor(props: ScreenProps) {
    super(props);
    // Reads the ref only when called, so registering before the cards are mounted works; until
    // then a request does nothing.
    registerHomeDeck((index) => this.cards.current?.setTabIndex(index));
  }

  override onCreate(): void {
    store.dispatch(changePage(0));
    const open = (address?: string) => this.openLink(address);
    // If the launch link can't be read, the app just starts without opening a post.
    launchLink().then(open, () => undefined);
    this.links = onLink(open);
  }

  override onResume(): void {
    this.isReady = true;
    this.cards.current?.resume();
  }

  override onPause(): void {
    markHomeRefreshed();
  }

  override onDestroy(): void {
    this.links?.remove();
    // A delayed link must not open a post after the screen is gone.
    clearTimeout(this.linkTimer);
  }

  override onBackPress(): boolean {
    // On a later card, the back button returns to the first card; only there does it ask about
    // leaving.
    if (this.cards.current && this.cards.current.getIndex() > 0) {
      markHomeRefreshed();
      scrollHomeToIndex();
      return true;
    }
    alert({
      title: alertStrings.exitZeltoTitle,
      message: alertStrings.doYouWantToExitZelto,
      buttons: [{ text: commonLabels.no }, { text: commonLabels.exit, onPress: minimizeApp }],
    });
    // Both paths report the press as handled, so the app is left only through the exit button of
    // the dialog.
    return true;
  }

  private openLink(address?: string): void {
    const id = readPostId(address);
    if (!id) return;
    // The post's screen is opened through the registry by name, so this module doesn't import it.
    const open = () => void runOperation('openFeedDetail', { id, contentType: 'feed' });
    if (this.isReady) open();
    else this.linkTimer = setTimeout(open, LINK_DELAY);
  }

  override render() {
    return <HomeCards ref={this.cards} componentId={this.props.componentId} isInFront={this.isAppeared()} />;
  }
}
