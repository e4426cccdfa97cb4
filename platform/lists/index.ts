export { CoveredEnd } from './coveredEnd';
export { List } from './List';
export { PagedList } from './PagedList';
export { ScrollView } from './ScrollView';
export { SectionList } from './SectionList';
export { slideIn, SwipeRow, SwipeRows } from './SwipeRow';
export type * from './types';
