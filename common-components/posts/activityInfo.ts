/*
 * Reduces the activities on a post to the one to be shown, with a name fit for display and the
 * number of others who did the same. Activities are filtered by the user's contacts first, so both
 * the name and the count rest on the same filtered list.
 */
import type { Map } from 'immutable';
import { NAME_TRUNCATED_SIZE } from 'common-components/theme/dimensions';
import type { ActivityType, ReactionType } from 'zelto-app-base/model/domain';
import { getPhoneBookName } from 'zelto-app-base/model/names';
import type { PostActivity } from 'zelto-app-base/model/records';
import { isBlank, toInlineText } from 'zelto-app-base/model/text';
import type { Contact, PhoneBookEntry } from 'zelto-app-base/people/state';
import { commonLabels } from 'zelto-app-base/strings/common';

/** The latest activity on a post. */
export interface ActivityInfo {
  ownerId: string;
  name: string;
  createdTimeMs?: number;
  activityType?: ActivityType;
  reactionType?: ReactionType;
  contentId?: string;
  threadId?: string;
  /** How many others did the same. */
  otherCount: number;
}

type Contacts = Map<string, Contact> | null | undefined;
type PhoneBook = Map<string, PhoneBookEntry> | null | undefined;

/** Cuts between two words if possible. */
function shorten(name = ''): string {
  // Splits by code points, so that an emoji made of two UTF-16 units is not cut in half.
  const letters = Array.from(name);
  if (letters.length <= NAME_TRUNCATED_SIZE) return name;
  const most = NAME_TRUNCATED_SIZE - 3;
  // Searches backwards from index `most`, so a space right after the last letter that fits still
  // counts. With a limit of 20, `most` is 17, and a space at index 12 leaves 12 letters and the
  // dots. Without a space, or with one only at the start, exactly 17 letters stay.
  const end = letters.lastIndexOf(' ', most);
  return `${letters.slice(0, end > 0 ? end : most).join('')}...`;
}

/** Ignores people who block the user or are blocked by them. */
export function getActivityInfo(
  activities: readonly PostActivity[] | null | undefined,
  contacts: Contacts,
  phoneBook: PhoneBook,
): ActivityInfo | undefined {
  // Activities without an owner are dropped too.
  const shown = (activities ?? []).filter(({ owner }) => {
    const contact = owner && contacts?.get(owner.id);
    return owner && !contact?.blocking && !contact?.blocked;
  });
  // Relies on the list being sorted with the newest first.
  const [latest] = shown;
  if (!latest?.owner) return undefined;
  const { owner, type: activityType, reactionType, contentId, threadId, createdTimeMs } = latest;
  // In order of preference; the last entry must not be blank, because the result is used without a
  // check.
  const names = [getPhoneBookName(owner.id, contacts, phoneBook), owner.name, commonLabels.zeltoUser];
  const name = names.find((candidate) => !isBlank(candidate))!;
  // The count includes the latest activity itself, hence the minus one: three shown activities of
  // its type give 2.
  return {
    ownerId: owner.id,
    name: toInlineText(shorten(name)),
    createdTimeMs,
    activityType,
    reactionType,
    contentId,
    threadId,
    otherCount: shown.filter(({ type }) => type === activityType).length - 1,
  };
}
