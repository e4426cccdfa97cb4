import type { ReactElement } from 'react';
import { View } from 'react-native';
import type { ListProps, PagedListProps, ListSection, SectionListProps, ScrollViewProps } from './types';

export type * from './types';

export function List<Item>({ data, keyOf, renderItem, style, ...rest }: ListProps<Item>): ReactElement {
  return (
    <View style={[{ flex: 1, overflow: 'scroll' }, style]}>
      {rest.ListHeaderComponent}
      {data.map((item, index) => (
        <View key={keyOf(item)}>{renderItem(item, index)}</View>
      ))}
      {data.length ? null : rest.ListEmptyComponent}
      {rest.ListFooterComponent}
    </View>
  );
}

export function PagedList<Item>({ data, keyOf, renderItem, style }: PagedListProps<Item>): ReactElement {
  return <List data={data} keyOf={keyOf} renderItem={renderItem} style={style} />;
}

export function SectionList<Item, Section extends ListSection<Item>>({
  sections,
  renderItem,
  renderSectionHeader,
  style,
}: SectionListProps<Item, Section>): ReactElement {
  return (
    <List
      data={sections}
      keyOf={(section) => section.key}
      style={style}
      renderItem={(section) => (
        <>
          {renderSectionHeader?.(section)}
          {section.data.map((item, index) => renderItem(item, index, section))}
        </>
      )}
    />
  );
}

export function ScrollView({ children, style, contentContainerStyle }: ScrollViewProps): ReactElement {
  return (
    <View style={[{ flex: 1, overflow: 'scroll' }, style]}>
      <View style={contentContainerStyle}>{children}</View>
    </View>
  );
}
