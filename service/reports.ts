import { lookUp } from 'zelto-app-base/model/lookUp';
import type { ReportContentType } from 'zelto-app-base/model/reports';
import { type Call, type Endpoints, Refusal } from './endpoint';

interface ReportRequest {
  type: ReportContentType;
  contentId: string;
}

export const reportEndpoints = {
  /** Nobody reviews reports here, so they aren't stored. But the reported content must exist. */
  report({ data, request: { type, contentId } }: Call<ReportRequest>) {
    const places = { feed: data.posts, comment: data.comments, 'chat-message': data.messages, user: data.users };
    if (!lookUp(places, type)?.has(contentId)) throw new Refusal(`There is no ${type} ${contentId} to report.`);
  },
} satisfies Endpoints;
