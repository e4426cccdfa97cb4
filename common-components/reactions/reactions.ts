/*
 * Maps a reaction to its colour and its text in the current strings. Both getters go through one
 * lookup, so the two always belong to the same look: SORROW gives `SORROW_COLOR` and the "sorrows"
 * string, while null, undefined or NEUTRAL give those of a like.
 */
import { ANGRY_COLOR, HAHA_COLOR, LIKE_COLOR, LOVE_COLOR, SORROW_COLOR, WOW_COLOR } from 'common-components/theme/colors';
import {
  REACTION_HAHA,
  REACTION_HATE,
  REACTION_LOVE,
  REACTION_SORROW,
  REACTION_WOW,
  type ReactionType,
} from 'zelto-app-base/model/domain';
import { lookUp } from 'zelto-app-base/model/lookUp';
import { reactionStrings } from 'zelto-app-base/strings/common';

interface Look {
  color: string;
  text: 'likes' | 'loves' | 'haha' | 'wow' | 'sorrows' | 'angry';
}

const LIKE_LOOK: Look = { color: LIKE_COLOR, text: 'likes' };
/**
 * LIKE is left out because the fallback already covers it.
 */
const LOOKS: Partial<Record<ReactionType, Look>> = {
  [REACTION_LOVE]: { color: LOVE_COLOR, text: 'loves' },
  [REACTION_HAHA]: { color: HAHA_COLOR, text: 'haha' },
  [REACTION_WOW]: { color: WOW_COLOR, text: 'wow' },
  [REACTION_SORROW]: { color: SORROW_COLOR, text: 'sorrows' },
  [REACTION_HATE]: { color: ANGRY_COLOR, text: 'angry' },
};

/** Reactions without a look of their own are shown as a like. */
const lookOf = (reaction?: ReactionType | null) => lookUp(LOOKS, reaction) ?? LIKE_LOOK;

export function getReactionColor(reaction?: ReactionType | null): string {
  return lookOf(reaction).color;
}

export function getReactionText(reaction?: ReactionType | null): string {
  return reactionStrings[lookOf(reaction).text];
}
