import type { ReportContentType } from 'zelto-app-base/model/reports';
import { endpoint, fields, noFields, once, wholeBody } from './endpoint';
import { paths } from './paths';

interface Report {
  type: ReportContentType;
  contentId: string;
}

export const report = endpoint(paths.report, once(fields<Report>('type', 'contentId')));

/** An account that waits for a reviewer. */
export interface AccountReview {
  /** Names the review; it gives no access. */
  token: string;
  userId: string;
  fields?: { id: string; type: 'display_name' | 'avatar_media_code'; content: string }[];
  /** The rules that the account may break. */
  terms?: { text: string; keyword: string }[];
}

export const getReviewingUsers = endpoint(
  paths.getReviewingUsers,
  noFields,
  wholeBody<{ payload?: AccountReview }>,
);

/** The keywords of broken rules refuse the account; without any it is approved. */
export const changeReviewingUserStatus = endpoint(
  paths.changeReviewingUserStatus,
  once(({ token, terms }: { token: string; terms?: string[] | null }) => ({
    token,
    terms: terms?.length ? terms : undefined,
  })),
);
