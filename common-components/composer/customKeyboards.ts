import { lazy, type ComponentType } from 'react';

export const NAME_INSTANT_PHOTO_LIST = 'InstantPhotoList';
export const NAME_STICKER_GALLERY = 'StickerGallery';

export interface CustomKeyboardProps {
  /** The screen that the keyboard belongs to. */
  routeKey?: string;
}

/** What may stand in the place of the phone's keyboard, by name. */
export const CUSTOM_KEYBOARDS: Record<string, ComponentType<CustomKeyboardProps> | undefined> = {
  [NAME_INSTANT_PHOTO_LIST]: lazy(async () => ({ default: (await import('./InstantPhotoList')).InstantPhotoList })),
  [NAME_STICKER_GALLERY]: lazy(async () => ({ default: (await import('./StickerKeyboard')).StickerKeyboard })),
};
