/*
 * Shows one list of posts as a screen of its own, under a top bar with a title and a chat camera
 * button. The id from the props selects the list, and it is also the title unless it is the id of
 * the video list. The component id serves the list as its route key.
 */
import type { Options } from 'platform/navigation';
import type { FeedTargetType } from 'zelto-app-base/model/categories';
import { FEED_LIST_PAGE } from 'zelto-app-base/model/screenNames';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { createChatCamButton, PORTRAIT_LAYOUT, VISIBLE_TOP_BAR } from 'zelto-app-base/navigation/options';
import { commonLabels } from 'zelto-app-base/strings/common';
import { VIDEO_PAGE_ID } from './state';
import { FEED_CARD_STYLE, VerticalList } from './VerticalList';

interface FeedListPageProps {
  /** The id of the video list, or a hash tag with its "#". */
  id: string;
  targetType: FeedTargetType;
}

/** All posts with videos, or all with a hash tag. */
export class FeedListPage extends BaseScreen<FeedListPageProps> {
  static options = ({ id }: FeedListPageProps): Options => ({
    layout: PORTRAIT_LAYOUT,
    topBar: {
      ...VISIBLE_TOP_BAR,
      title: {
        component: {
          name: 'TextTitle',
          alignment: 'center',
          passProps: { text: id === VIDEO_PAGE_ID ? commonLabels.videos : id },
        },
      },
      rightButtons: [createChatCamButton({ source: { screen: FEED_LIST_PAGE, id } })],
    },
  });

  /**
   * Prefixing the list's id gives a post that appears in two lists a separate player in each, such
   * as "#food:p1" and "#tea:p1".
   */
  private readonly getPlayerId = (postId: string) => `${this.props.id}:${postId}`;

  override render() {
    const { id, targetType, componentId } = this.props;
    return (
      <VerticalList
        pageId={id}
        targetType={targetType}
        active={this.isAppeared()}
        routeKey={componentId}
        componentId={componentId}
        feedStyle={FEED_CARD_STYLE}
        onGetPlayerId={this.getPlayerId}
      />
    );
  }
}
