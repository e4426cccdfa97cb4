import { omit } from 'es-toolkit';
import { nextMoment, OwnChanges } from 'zelto-app-base/service-client/ownChanges';

/** Recent changes by the user to their relations with others, by the field of the person's record. */
export const relations = {
  following: new OwnChanges(),
  blocking: new OwnChanges(),
  isChatContact: new OwnChanges(),
};

const FIELDS = Object.keys(relations) as (keyof typeof relations)[];

/** Call this before loading people. The returned function leaves out the fields that the user has changed since then. */
export function beginPeopleLoad(): <Person extends { id?: string }>(person: Person) => Person {
  const begin = nextMoment();
  return <Person extends { id?: string }>(person: Person) => {
    const outdated = FIELDS.filter((field) => relations[field].isUnknownAt(begin, person.id ?? ''));
    return outdated.length ? (omit(person as Record<string, unknown>, outdated) as Person) : person;
  };
}
