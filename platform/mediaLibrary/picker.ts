import { busy } from 'platform/dialogs';
import { phoneTest } from 'platform/phoneTest';
import { loadWhenIdle } from 'platform/scripts';
import type { CropOptions } from './openCropper';
import { keep, type LibraryItem } from './library';

const loadCropper = () => import('./openCropper');
loadWhenIdle(loadCropper);

type FailureReason = 'noPermission' | 'cannotRun' | 'cancelled' | 'other';

declare global {
  interface PhoneTest {
    mediaLibrary?: {
      /** What the next camera or gallery ends with. */
      failure?: { reason: FailureReason; message?: string };
      /** How many faces there are in every picture. */
      faces?: number;
    };
  }
}

/** Why nothing came of a pick. A browser tells no more than that the user left, or that a file can't be read. */
export class PickFailure extends Error {
  constructor(
    readonly reason: FailureReason,
    message?: string,
  ) {
    super(message);
  }
}

const PICTURES = 'image/*';

interface Choice {
  /** Types by name, never all of them: iPhones then hand out pictures that every browser can show. */
  accept: string;
  multiple?: boolean;
  /** Takes a new picture with the camera on the user's side. */
  capture?: 'user';
}

let asking: HTMLInputElement | undefined;

/** The browser's own picker. It opens only soon after a touch. Older browsers don't tell when the user leaves it. */
function chooseFiles({ accept, multiple = false, capture }: Choice): Promise<File[]> {
  const { failure } = phoneTest?.mediaLibrary ?? {};
  if (failure) {
    phoneTest!.mediaLibrary!.failure = undefined;
    return Promise.reject(new PickFailure(failure.reason, failure.message));
  }
  asking?.remove();
  const input = document.createElement('input');
  asking = input;
  Object.assign(input, { type: 'file', accept, multiple, hidden: true });
  if (capture) input.setAttribute('capture', capture);
  // iPhones report only to a field within the page
  document.body.append(input);
  return new Promise<File[]>((resolve, reject) => {
    input.addEventListener('change', () => resolve([...input.files!]));
    input.addEventListener('cancel', () => reject(new PickFailure('cancelled')));
    input.click();
  }).finally(() => input.remove());
}

interface KeepOptions {
  /** Shown while large files are being copied. */
  loadingText: string;
  /** Gets the names of files that are damaged, or no pictures and videos. */
  onUnreadable?(names: string[]): void;
}

async function keepFiles(
  files: readonly File[],
  onUnreadable?: KeepOptions['onUnreadable'],
  creationDate?: number,
): Promise<LibraryItem[]> {
  const { items, unreadable } = await keep(files, creationDate);
  if (unreadable.length) onUnreadable?.(unreadable.map(({ name }) => name));
  if (files.length && !items.length) throw new PickFailure('other');
  return items;
}

/** Lets the user take a picture. It is as the phone's camera made it, with all its notes. */
export async function openCamera(): Promise<LibraryItem[]> {
  return keepFiles(await chooseFiles({ accept: PICTURES, capture: 'user' }), undefined, Date.now());
}

export interface GalleryOptions extends KeepOptions {
  multiple?: boolean;
  /** For pickers that can stop the user there. Those of browsers can't, so all that were picked come. */
  maxFiles?: number;
  /** For pickers that can cut videos. Those of browsers can't, so a longer one comes whole. */
  maxDurationMs?: number;
  /** The `sku`s of what is chosen already: it isn't picked a second time. */
  selection?: readonly string[];
}

export async function openGallery(options: GalleryOptions): Promise<LibraryItem[]> {
  const { multiple, selection = [], loadingText, onUnreadable } = options;
  const files = await chooseFiles({ accept: `${PICTURES},video/*`, multiple });
  const done = busy(loadingText);
  try {
    const items = await keepFiles(files, onUnreadable);
    return items.filter(({ sku }) => !selection.includes(sku));
  } finally {
    done();
  }
}

/** Lets the user pick one picture and choose a part of it, which comes as a picture of its own. */
export async function openCropper(options: CropOptions & KeepOptions): Promise<LibraryItem[]> {
  const files = await chooseFiles({ accept: PICTURES });
  const done = busy(options.loadingText);
  try {
    const [picture] = await keepFiles(files, options.onUnreadable);
    if (!picture) return [];
    const { crop } = await loadCropper();
    const part = await crop(picture, options, done);
    if (!part) throw new PickFailure('cancelled');
    return [part];
  } finally {
    done();
  }
}
