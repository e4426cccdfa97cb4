/*
 * Decides which swipe actions a conversation row offers and draws them behind the row. The hook
 * derives action names from the list type and the conversation in the store; the caller passes
 * these names to the row component, which reserves width for them and renders one button per name.
 * Each press runs a registered operation and closes the row through the shared rows object, with
 * the order and timing depending on the action.
 */
import type { ReactNode } from 'react';
import { shallowEqual, useSelector } from 'react-redux';
import { SWIPE_ACTION_WIDTH, SwipeActionButton, type SwipeActionButtonProps } from 'common-components/chat/SwipeActionButton';
import { useOperation } from 'common-components/registries';
import { HOT_COLOR, TEMPERATURE_50, TEMPERATURE_NORMAL, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { SwipeRow, type SwipeRows } from 'platform/lists';
import { isAdminOrSuperVisorRole } from 'zelto-app-base/chat/conversations/model/predicates';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { CONVERSATION_TYPE_PM } from 'zelto-app-base/model/domain';
import { lookUp } from 'zelto-app-base/model/lookUp';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { muteSettingStrings } from 'zelto-app-base/strings/chat';
import { commonLabels, spokenLabels } from 'zelto-app-base/strings/common';
import type { ListType } from './model/listing';

/**
 * These names are also the keys of the button table below, so a new name doesn't compile until it
 * has an entry there.
 */
type ActionName = 'accept' | 'delete' | 'menu' | 'mute' | 'unmute';

interface RowActionsProps {
  id: string;
  /** From left to right. */
  names: readonly ActionName[];
  /**
   * Closes rows by id. The swipe row and its buttons get the same object, so a button can close
   * the row it belongs to.
   */
  rows: SwipeRows;
}

/** Group menus are only for people who manage the group. */
function hasMenu(state: RootState, id: string): boolean {
  // May be undefined if the store doesn't have the conversation. It then doesn't count as private,
  // and the role check gets undefined instead of a role.
  const conversation = selectConversations(state)?.get(id);
  const isPrivate = conversation?.conversationType === CONVERSATION_TYPE_PM;
  return isPrivate || isAdminOrSuperVisorRole(conversation && lookUp(conversation.managerMap, selectUserId(state)));
}

/** The swipe actions for the conversation in its current state. */
export function useRowActions(id: string, type: ListType): readonly ActionName[] {
  // The selector builds a new array on each run. The shallow comparison keeps the previous one
  // while the names are equal, so that unrelated store changes don't render the row again.
  return useSelector((state: RootState) => {
    if (type === 'ignored') return ['accept', 'delete'];
    const isMuted = selectConversations(state)?.get(id)?.settings.muteInMs;
    // A muted private conversation gives menu, unmute, delete. An unmuted group that the user
    // doesn't manage gives mute, delete. A missing or zero mute value counts as not muted.
    return [...(hasMenu(state, id) ? (['menu'] as const) : []), isMuted ? 'unmute' : 'mute', 'delete'];
  }, shallowEqual);
}

/** Gives the row time to close first. */
const DELETE_DELAY = 500;
const ACCEPT_DELAY = 200;

function RowActions({ id, names, rows }: RowActionsProps) {
  const deleteConversations = useOperation('deleteConversations');
  const acceptConversation = useOperation('acceptConversation');
  const muteConversation = useOperation('muteConversation');
  const unmuteConversation = useOperation('unmuteConversation');
  const showConversationOptions = useOperation('showConversationOptions');
  const close = () => rows.close(id);

  const grey = { color: TEXT_BLACK_SECONDARY };
  const actions: Record<ActionName, Omit<SwipeActionButtonProps, 'id' | 'offset'>> = {
    menu: {
      ...grey,
      icon: 'menu',
      label: commonLabels.menu,
      onPress() {
        close();
        void showConversationOptions(id);
      },
    },
    mute: { ...grey, icon: 'notifications', label: muteSettingStrings.mute, onPress: () => void muteConversation(id, close) },
    unmute: {
      ...grey,
      icon: 'notifications-off',
      label: muteSettingStrings.unmute,
      markColor: TEMPERATURE_NORMAL,
      // Closes the row at once, without waiting for the operation. Muting instead hands the close
      // function to its operation, which decides when to call it.
      onPress() {
        void unmuteConversation(id);
        close();
      },
    },
    accept: {
      icon: 'check',
      label: commonLabels.accept,
      color: 'white',
      markColor: TEMPERATURE_50,
      onPress() {
        close();
        // The timer isn't tied to the component, so the conversation is still accepted if the row
        // is unmounted during the delay.
        setTimeout(() => void acceptConversation(id), ACCEPT_DELAY);
      },
    },
    delete: {
      icon: 'delete',
      label: commonLabels.delete,
      color: 'white',
      markColor: HOT_COLOR,
      onPress() {
        close();
        setTimeout(() => void deleteConversations([id]), DELETE_DELAY);
      },
    },
  };
  // Offsets shrink from left to right: with three names they are 3, 2 and 1 action widths. The
  // first offset equals the full width that the swipe row reserves, so both must use the same
  // names.
  return names.map((name, at) => (
    <SwipeActionButton key={name} {...actions[name]} id={id} offset={(names.length - at) * SWIPE_ACTION_WIDTH} />
  ));
}

/** A conversation row with swipe actions. */
export function RowWithActions({ children, ...actions }: RowActionsProps & { children: ReactNode }) {
  const { id, names, rows } = actions;
  return (
    <SwipeRow
      id={id}
      rows={rows}
      friction={2}
      openThreshold={40}
      openLabel={spokenLabels.options}
      actionsWidth={names.length * SWIPE_ACTION_WIDTH}
      renderActions={() => <RowActions {...actions} />}
    >
      {children}
    </SwipeRow>
  );
}
