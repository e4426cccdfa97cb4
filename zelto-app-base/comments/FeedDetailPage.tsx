import { FeedCard } from 'common-components/posts/FeedCard';
import type { Options } from 'platform/navigation';
import type { Subscription } from 'platform/subscription';
import { BaseScreen } from 'zelto-app-base/navigation/BaseScreen';
import { PORTRAIT_LAYOUT, VISIBLE_TOP_BAR } from 'zelto-app-base/navigation/options';
import { store } from 'zelto-app-base/store/store';
import { CommentThreadView } from './CommentThreadView';
import { detailAsked, openFeedDetail } from './openers';

export interface FeedDetailProps {
  /** Id of a post or comment. */
  id: string;
  contentType?: 'feed' | 'comment';
  /** The comment to scroll to. */
  targetCommentId?: string;
}

const openPost = (postId: string, commentId: string) =>
  store.dispatch(openFeedDetail({ id: postId, targetCommentId: commentId }));

/** A post with its comments, or a comment with its replies. */
export class FeedDetailPage extends BaseScreen<FeedDetailProps, Pick<FeedDetailProps, 'targetCommentId'>> {
  static options = (passProps: FeedDetailProps): Options => ({
    layout: PORTRAIT_LAYOUT,
    topBar: { ...VISIBLE_TOP_BAR, title: { component: { name: 'FeedDetailTitle', passProps } } },
  });

  override state = { targetCommentId: this.props.targetCommentId };

  private asked?: Subscription;

  override onCreate(): void {
    this.asked = detailAsked.add(({ id, targetCommentId }) => {
      if (targetCommentId && id === this.props.id && this.isAppeared()) this.setState({ targetCommentId });
    });
  }

  override onDestroy(): void {
    this.asked?.remove();
  }

  override render() {
    const { componentId, id, contentType } = this.props;
    const { targetCommentId } = this.state;
    const active = this.isAppeared();
    // the same post may be open further down in the stack; only the players of the front screen may use this id
    const routeKey = active ? componentId : undefined;
    const content = { id, active, routeKey, targetCommentId };
    if (contentType === 'comment') return <CommentThreadView {...content} onRoute={openPost} />;
    return <FeedCard {...content} componentId={routeKey} focused autoFocusHighlightComment activityHidden optionHidden />;
  }
}
