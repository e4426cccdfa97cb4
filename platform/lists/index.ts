export { List } from './List';
export { PagedList } from './PagedList';
export { ScrollView } from './ScrollView';
export { SectionList } from './SectionList';
export type * from './types';
