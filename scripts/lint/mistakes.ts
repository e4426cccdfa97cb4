// Contains one mistake for each rule. The linter skips this file, except in the test beside it.
import { refreshMessages } from 'zelto-app-base/chat/messages/paging';
import { openLogScreen } from 'zelto-app-base/shell/openers';
import { putBackAccountReviewToInReview } from 'zelto-app-base/moderation/reviews/state';
import { store } from 'zelto-app-base/store/store';

export function review(token: string): void {
  void refreshMessages({ conversationId: token });
  setTimeout(openLogScreen);
  store.dispatch(putBackAccountReviewToInReview(token));
}
