/*
 * Maps names to the panels that can take the place of the system keyboard. Their code is fetched
 * through dynamic imports, and a name without an entry gives undefined, which callers have to
 * handle.
 */
import type { ComponentType } from 'react';
import { lazyPart } from 'platform/scripts';

export const NAME_INSTANT_PHOTO_LIST = 'InstantPhotoList';
export const NAME_STICKER_GALLERY = 'StickerGallery';

export interface CustomKeyboardProps {
  /** Id of the screen that contains the keyboard. */
  routeKey?: string;
}

/** Custom keyboards by name. */
export const CUSTOM_KEYBOARDS: Record<string, ComponentType<CustomKeyboardProps> | undefined> = {
  [NAME_INSTANT_PHOTO_LIST]: lazyPart(() => import('./InstantPhotoList').then((module) => module.InstantPhotoList)),
  [NAME_STICKER_GALLERY]: lazyPart(() => import('./StickerKeyboard').then((module) => module.StickerKeyboard)),
};
