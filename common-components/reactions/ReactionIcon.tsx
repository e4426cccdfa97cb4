/*
 * Looks up the picture that belongs to a reaction name and draws it in a square of the given size.
 */
import angry from 'common-components/res/reactions/reaction_color_angry.svg';
import haha from 'common-components/res/reactions/reaction_color_haha.svg';
import like from 'common-components/res/reactions/icon_color_like.svg';
import love from 'common-components/res/reactions/reaction_color_love.svg';
import mad from 'common-components/res/reactions/reaction_color_mad.svg';
import neutral from 'common-components/res/reactions/reaction_gray_neutral.svg';
import sad from 'common-components/res/reactions/reaction_color_sad.svg';
import wow from 'common-components/res/reactions/reaction_color_wow.svg';
import { Image } from 'platform/images';
import { madeOnce } from 'platform/styles';
import { lookUp } from 'zelto-app-base/model/lookUp';

/**
 * The keys are reaction names and don't match the file names: SORROW takes the sad face, DISLIKE
 * the mad one and HATE the angry one. A new reaction needs an entry here to be visible.
 */
const PICTURES: Partial<Record<string, string>> = {
  NEUTRAL: neutral,
  'like-outline': neutral,
  LIKE: like,
  LOVE: love,
  HAHA: haha,
  WOW: wow,
  SORROW: sad,
  DISLIKE: mad,
  HATE: angry,
};

interface ReactionIconProps {
  /** A reaction type, or "like-outline"; other names have no picture. */
  name?: string;
  size?: number;
}

export function ReactionIcon({ name, size = 32 }: ReactionIconProps) {
  // Without a picture the result is null, so the box that ReactionButton draws around it keeps its
  // size but is empty.
  const uri = lookUp(PICTURES, name);
  return uri ? <Image source={{ uri }} resizeMode="contain" style={madeOnce({ width: size, height: size })} /> : null;
}
