/*
 * Joins the topic ids of a conversation with the stored topics and gives back the ids in order,
 * sorting again only when one of the two changes.
 */
import { useMemo } from 'react';
import { useSelector } from 'react-redux';
import { selectConversations, selectTopics } from 'zelto-app-base/chat/conversations/selectors';
import type { RootState } from 'zelto-app-base/store/types';

/** The conversation's topics, last changed first. */
export function useTopicIds(conversationId: string): readonly string[] {
  const topicIds = useSelector((state: RootState) => selectConversations(state)?.get(conversationId)?.topicIds);
  const topics = useSelector(selectTopics);
  return useMemo(() => {
    // An id whose topic is not in the store yields an empty array, which flatMap drops.
    const known = Array.from(topicIds ?? []).flatMap((id) => topics?.get(id) ?? []);
    // Ages sort upwards, so 10 comes before 900. A topic without an age counts as 0 and goes to
    // the front.
    return known.toSorted((one, other) => (one.modifiedAgeInMs ?? 0) - (other.modifiedAgeInMs ?? 0)).map(({ id }) => id);
  }, [topicIds, topics]);
}
