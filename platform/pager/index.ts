export { Pager, type PagerProps, type PagerRoute } from './Pager';
export { TabBar, type TabBarProps, type TabItem } from './TabBar';
