export const CATEGORY_HOME = '~';
/** A sort of the home category. */
export const SUB_CATEGORY_NEWS_FEED = 'newsfeed';

/** A feed's category and its order in one id, as in "~/newsfeed". */
export function toCategoryId(category?: string | null, sort?: string | null): string | undefined {
  return category && sort ? `${category}/${sort}` : category || sort || undefined;
}

export function fromCategoryId(id?: string | null): { category?: string; sort?: string } {
  const [category, sort] = id?.split('/') ?? [];
  return { category, sort };
}
