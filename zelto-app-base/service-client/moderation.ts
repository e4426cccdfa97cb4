import type { ReportContentType } from 'zelto-app-base/model/reports';
import { endpoint, fields, noFields, once, wholeBody } from './endpoint';
import { paths } from './paths';

interface Report {
  type: ReportContentType;
  contentId: string;
}

export const report = endpoint(paths.report, once(fields<Report>('type', 'contentId')));

/** An account to review. */
export interface AccountReview {
  /** Id of the review. Gives no access. */
  token: string;
  userId: string;
  fields?: { id: string; type: 'display_name' | 'avatar_media_code'; content: string }[];
  /** The rules to check. */
  terms?: { text: string; keyword: string }[];
}

export const getReviewingUsers = endpoint(paths.getReviewingUsers, noFields, wholeBody<{ payload?: AccountReview }>);

/** Rejects the account with the keywords of the broken rules, or approves it without any. */
export const changeReviewingUserStatus = endpoint(
  paths.changeReviewingUserStatus,
  once(({ token, terms }: { token: string; terms?: string[] | null }) => ({
    token,
    terms: terms?.length ? terms : undefined,
  })),
);
