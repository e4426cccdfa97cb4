import { endpoint, wholeBody } from './endpoint';
import { paths } from './paths';

const address = (url: string) => ({ url });

/** Title, description and picture of a page for its preview. */
export interface LinkPreview {
  title?: string;
  description?: string;
  coverUrl?: string;
  [field: string]: unknown;
}

export const getLinkInfo = endpoint(paths.getLinkInfo, address, wholeBody<LinkPreview>);

export type LinkBlock =
  | { type: 'image'; url: string; ratio?: number }
  /** `tag` is the HTML element that contained the text. */
  | { type: 'text'; tag: string; content: string };

/** The readable content of a page. */
export interface LinkContent {
  contents?: LinkBlock[];
  coverUrl?: string;
  coverRatio?: number;
  description?: string;
  title?: string;
}

export const getLinkContent = endpoint(paths.getLinkContent, address, wholeBody<LinkContent>);
