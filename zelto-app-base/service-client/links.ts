import { endpoint, wholeBody } from './endpoint';
import { paths } from './paths';

const address = (url: string) => ({ url });

/** What a page says about itself, for its preview. */
export interface LinkPreview {
  title?: string;
  description?: string;
  coverUrl?: string;
  [field: string]: unknown;
}

export const getLinkInfo = endpoint(paths.getLinkInfo, address, wholeBody<LinkPreview>);

export type LinkBlock =
  | { type: 'image'; url: string; ratio?: number }
  /** The tag names the page's element that the text comes from. */
  | { type: 'text'; tag: string; content: string };

/** A page's readable part. */
export interface LinkContent {
  contents?: LinkBlock[];
  coverUrl?: string;
  coverRatio?: number;
  description?: string;
  title?: string;
}

export const getLinkContent = endpoint(paths.getLinkContent, address, wholeBody<LinkContent>);
