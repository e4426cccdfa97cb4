/*
 * Keeps invitations in a store slice, as a set of ids and a map from id to details. The action
 * creators build plain actions; the reducer checks that the required ids are present and then
 * calls add or join. Both return new state without changing the old one. Since add writes the set
 * and the map together, an id in the set also has its details in the map.
 */
import { Map, Set } from 'immutable';
import type { StoreAction } from 'zelto-app-base/store/types';

export const INVITATION_TYPE_BEER = 'BEER';
export const INVITATION_TYPE_COFFEE = 'COFFEE';
export const INVITATION_TYPE_EAT = 'EAT';
export const INVITATION_TYPE_DRINK = 'DRINK';
export const INVITATION_TYPE_RELAX = 'RELAX';
export const INVITATION_TYPE_SPORT = 'SPORT';

/** The activity that people are invited to. */
export type InvitationType =
  | typeof INVITATION_TYPE_BEER
  | typeof INVITATION_TYPE_COFFEE
  | typeof INVITATION_TYPE_EAT
  | typeof INVITATION_TYPE_DRINK
  | typeof INVITATION_TYPE_RELAX
  | typeof INVITATION_TYPE_SPORT;

/** An invitation to meet somewhere. */
export interface Invitation {
  /**
   * Key in both collections; the reducer ignores an invitation whose id is empty.
   */
  id: string;
  type?: InvitationType;
  title?: string;
  description?: string;
  /** As typed, or in ms since 1970. */
  time?: string | number;
  location?: string;
  customIconUrl?: string;
  ownerId?: string;
  ownerName?: string;
  ownerAvatarUrl?: string;
  /** Ids of the users who have accepted. */
  participants?: Set<string>;
  createdTimeMs?: number;
}

/** Not sent to the service and not stored. */
interface InvitationState {
  invitations: Set<string>;
  invitationInfos: Map<string, Invitation>;
}

/**
 * The reducer receives the actions of the whole store, so these strings must differ from the other
 * action types.
 */
export const ADD_INVITATION = 'INVITATION_ACTIONS/ADD_INVITATION';
export const JOIN_INVITATION = 'INVITATION_ACTIONS/JOIN_INVITATION';

export type InvitationAction =
  | { type: typeof ADD_INVITATION; invitation?: Invitation }
  | { type: typeof JOIN_INVITATION; id?: string; userId?: string | null };

export const addInvitation = (invitation?: Invitation): InvitationAction => ({ type: ADD_INVITATION, invitation });

export const joinInvitation = (id?: string, userId?: string | null): InvitationAction => ({ type: JOIN_INVITATION, id, userId });

const initialState: InvitationState = { invitations: Set(), invitationInfos: Map() };

/**
 * Merges into an invitation with the same id: adding { id: '1000', title: 'Trà' } to a stored
 * COFFEE invitation changes the title and keeps the type. A field that is present but undefined
 * still overwrites the stored value.
 */
function add({ invitations, invitationInfos }: InvitationState, invitation: Invitation): InvitationState {
  const { id } = invitation;
  return {
    invitations: invitations.add(id),
    invitationInfos: invitationInfos.set(id, { ...invitationInfos.get(id), ...invitation }),
  };
}

/**
 * Adds the user to the participants, and creates that set if the invitation came without one.
 */
function join(state: InvitationState, id: string, userId: string): InvitationState {
  const invitation = state.invitationInfos.get(id);
  // Returning the same object for an unknown invitation or a repeated join tells subscribers that
  // nothing changed.
  if (!invitation || invitation.participants?.has(userId)) return state;
  // Immutable's add returns a new set, so the result has to be stored; the old set stays as it
  // was.
  const participants = (invitation.participants ?? Set<string>()).add(userId);
  return { ...state, invitationInfos: state.invitationInfos.set(id, { ...invitation, participants }) };
}

export function invitationStateReducer(state = initialState, action: StoreAction): InvitationState {
  switch (action.type) {
    case ADD_INVITATION:
      return action.invitation?.id ? add(state, action.invitation) : state;
    case JOIN_INVITATION:
      // The ids are optional in the action, so an absent, null or empty one is dropped here before
      // join runs.
      return action.id && action.userId ? join(state, action.id, action.userId) : state;
    default:
      return state;
  }
}
