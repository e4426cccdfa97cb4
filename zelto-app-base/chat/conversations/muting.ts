/*
 * Mutes and unmutes conversations. The new duration is shown in the store at once and then sent to
 * the service; the menu and the direct unmuting both go through setMute, which passes a reload of
 * the conversation to `change` along with these two steps.
 */
import { showOptions } from 'zelto-app-base/alerts/options';
import { changeConversationSettings } from 'zelto-app-base/chat/actions';
import { TIME_HOUR } from 'zelto-app-base/model/domain';
import { setMuteConversation } from 'zelto-app-base/service-client/chat';
import { inTurn } from 'zelto-app-base/service-client/inTurn';
import { inSession } from 'zelto-app-base/session/inSession';
import { selectToken } from 'zelto-app-base/session/selectors';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { muteSettingStrings } from 'zelto-app-base/strings/chat';
import { getConversationInfos } from './infos';
import { selectConversations } from './selectors';

/** Muted until the user unmutes it. */
const UNTIL_TURNED_ON = -1;

function setMute(conversationId: string, mute: number): ThunkAction<Promise<void>> {
  return inSession(async ({ token, dispatch, change }) => {
    if (!conversationId) return;
    const show = () => dispatch(changeConversationSettings(conversationId, { muteInMs: mute }));
    // The key contains the conversation id, so requests are queued per conversation and muting one
    // doesn't wait for another.
    const send = () => inTurn(`mute ${conversationId}`, () => setMuteConversation(token, { conversationId, mute }));
    await change(show, send, getConversationInfos({ ids: [conversationId], onlyKnown: true }));
  });
}

/**
 * Zero is also what muteConversation reads as not muted.
 */
export const unmuteConversation = (conversationId: string) => setMute(conversationId, 0);

/**
 * Asks how long to mute a conversation. If it is already muted, unmutes it at once. `onDone` is called only after a
 * duration was chosen.
 */
export function muteConversation(conversationId: string, onDone?: () => void): ThunkAction<void> {
  return (dispatch, getState) => {
    const conversation = selectConversations(getState())?.get(conversationId);
    if (!conversation || !selectToken(getState())) return;
    // Any value other than 0 counts as muted, including the -1 of UNTIL_TURNED_ON.
    if (conversation.settings.muteInMs) {
      void dispatch(unmuteConversation(conversationId));
      return;
    }
    const { muteIn1Hour, muteIn8Hours, muteInSleepHours, muteUntilTurnOn, setMute: title } = muteSettingStrings;
    // Labels with their durations in milliseconds, in the order shown; the last one has no end.
    const lengths: [label: string, mute: number][] = [
      [muteIn1Hour, TIME_HOUR],
      [muteIn8Hours, 8 * TIME_HOUR],
      [muteInSleepHours, 12 * TIME_HOUR],
      [muteUntilTurnOn, UNTIL_TURNED_ON],
    ];
    const toOption = ([label, mute]: (typeof lengths)[number]) => ({
      label,
      onPress() {
        void dispatch(setMute(conversationId, mute));
        // Runs right after the change was started, without waiting for the service, so it says
        // nothing about success.
        onDone?.();
      },
    });
    showOptions(lengths.map(toOption), title);
  };
}
