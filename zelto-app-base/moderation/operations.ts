/*
 * Sends reports about posts, comments and people, after asking the user for confirmation. Both
 * exported functions go through `confirmReport`, which shows the question, then the thanks, and
 * starts `send` in the background. The function that closes the thanks is handed to `send`, so
 * that a late failure can replace them with an error. What else happens depends on the step
 * chosen: `onConfirm` runs whatever the result, while `postAction` needs the thanks to be closed
 * by the user.
 */
import { alert } from 'platform/dialogs';
import { logEvent } from 'platform/events';
import { notifyError } from 'zelto-app-base/alerts/alerts';
import { EVENT_LOG_REPORT_BAD_CONTENT } from 'zelto-app-base/model/analytics';
import { REPORT_CONTENT_TYPE_USER, type ReportContentType } from 'zelto-app-base/model/reports';
import { blockUsers } from 'zelto-app-base/people/operations';
import { report } from 'zelto-app-base/service-client/moderation';
import { inSession } from 'zelto-app-base/session/inSession';
import { selectToken } from 'zelto-app-base/session/selectors';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { alertStrings, sentences } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';

/**
 * Neither step learns whether the report succeeded.
 */
interface Steps {
  /** Called before the user is asked. */
  preAction?(): void;
  /** Called after the user has closed the thanks. */
  postAction?(): void;
}

interface ContentReport extends Steps {
  contentType: ReportContentType;
  /**
   * The id of whatever `contentType` names: a post, a comment or, for an account, the user.
   */
  contentId: string;
}

const send = (type: ReportContentType, contentId: string, takeBackThanks: () => void) =>
  inSession(async ({ token, receive }) => {
    const sent = report(token, { type, contentId });
    // The rejection is turned into true before `receive` gets the promise, so a failed report
    // arrives here as a value and can be handled below.
    const hasFailed = await receive(
      sent.then(
        () => false,
        () => true,
      ),
    );
    if (!hasFailed) return;
    // The thanks go first, so that the user isn't left with both messages. As their button is then
    // never pressed, `postAction` doesn't run either.
    takeBackThanks();
    notifyError(sentences.reportNotSent);
  });

/**
 * Asks for confirmation, sends the report and says thanks without waiting for the service. If the report fails, an
 * error replaces the thanks.
 */
function confirmReport(
  { contentType, contentId, preAction, postAction }: ContentReport,
  question: { title: string; message: string },
  onConfirm?: () => void,
): ThunkAction<void> {
  return (dispatch, getState) => {
    // Without a session token there is nobody to report as, so not even the question appears.
    if (!selectToken(getState())) return;
    // Has already run if the user then cancels, so it mustn't do anything that requires consent.
    preAction?.();
    function confirm() {
      // Comes before the sending, so its effect stays even if the report fails.
      onConfirm?.();
      logEvent(EVENT_LOG_REPORT_BAD_CONTENT, { contentType });
      // Must be shown before `send` is dispatched, because `send` needs the function that closes
      // it.
      const takeBackThanks = alert({
        title: commonLabels.reportBadContent,
        message: sentences.thanksForReportBadContent,
        buttons: [{ text: commonLabels.close, style: 'cancel', onPress: postAction }],
      });
      void dispatch(send(contentType, contentId, takeBackThanks));
    }
    alert({
      ...question,
      buttons: [
        { text: commonLabels.close, style: 'cancel' },
        { text: commonLabels.report, onPress: confirm },
      ],
    });
  };
}

/**
 * Passes no `onConfirm`; a follow-up for content belongs in `postAction`.
 */
export const reportContent = (content: ContentReport) => confirmReport(content, alertStrings.reportContent);

/** Also blocks the person. */
export function reportAccount({ contactId, ...steps }: Steps & { contactId: string }): ThunkAction<void> {
  return (dispatch) => {
    // The type and id stand after the spread, so the caller's steps can't replace them.
    const account: ContentReport = { ...steps, contentType: REPORT_CONTENT_TYPE_USER, contentId: contactId };
    // Given as `onConfirm` and not as `postAction`: the person is blocked on confirmation, even if
    // the report fails or the thanks stay open.
    const block = () => void dispatch(blockUsers([contactId]));
    dispatch(confirmReport(account, alertStrings.reportUser, block));
  };
}
