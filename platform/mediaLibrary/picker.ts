import { busy } from 'platform/dialogs';
import { phoneTest } from 'platform/phoneTest';
import { loadWhenIdle } from 'platform/scripts';
import type { CropOptions } from './openCropper';
import { keep, type KeepChoices, type LibraryItem } from './library';

const loadCropper = () => import('./openCropper');
loadWhenIdle(loadCropper);

type FailureReason = 'noPermission' | 'cannotRun' | 'cancelled' | 'other';

declare global {
  interface PhoneTest {
    mediaLibrary?: {
      /** The error with which the next camera or gallery call ends. */
      failure?: { reason: FailureReason; message?: string };
      /** The number of faces in every picture. */
      faces?: number;
    };
  }
}

/** Why nothing was picked. A browser only reports that the user cancelled, or that a file can't be read. */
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
  /** The types of files to offer. Without them, iPhones return pictures that some browsers can't show. */
  accept: string;
  multiple?: boolean;
  /** Takes a new picture with the front camera. */
  capture?: 'user';
}

let asking: HTMLInputElement | undefined;

/**
 * The browser's own file picker. It opens only soon after a touch. Older browsers don't report that the user has
 * cancelled.
 */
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
  // iPhones send the event only if the field is in the page
  document.body.append(input);
  return new Promise<File[]>((resolve, reject) => {
    input.addEventListener('change', () => resolve([...input.files!]));
    input.addEventListener('cancel', () => reject(new PickFailure('cancelled')));
    input.click();
  }).finally(() => input.remove());
}

interface Reports {
  /** Called with the names of files that are damaged or neither pictures nor videos, or that can't be cropped. */
  onUnreadable?(names: string[]): void;
  /** Called with the names of videos that are too long and can't be cut. */
  onTooLong?(names: string[]): void;
}

interface KeepOptions extends Reports {
  /** Shown while large files are being copied. */
  loadingText: string;
}

async function keepFiles(files: readonly File[], reports: Reports = {}, choices?: KeepChoices): Promise<LibraryItem[]> {
  const { items, unreadable, tooLong } = await keep(files, choices);
  if (unreadable.length) reports.onUnreadable?.(unreadable.map(({ name }) => name));
  if (tooLong.length) reports.onTooLong?.(tooLong.map(({ name }) => name));
  if (files.length && !items.length) throw new PickFailure('other');
  return items;
}

/** Lets the user take a picture. The result is the original file with all its metadata. */
export async function openCamera(): Promise<LibraryItem[]> {
  return keepFiles(await chooseFiles({ accept: PICTURES, capture: 'user' }), {}, { creationDate: Date.now() });
}

export interface GalleryOptions extends KeepOptions {
  multiple?: boolean;
  maxFiles?: number;
  /** Called when the user has picked more. Browsers can't limit the number, so only the first files are returned. */
  onTooMany?(): void;
  /** Of longer videos, only the beginning is returned. */
  maxDurationMs?: number;
  /** The `sku`s of already selected items, which are left out. */
  selection?: readonly string[];
}

export async function openGallery(options: GalleryOptions): Promise<LibraryItem[]> {
  const { multiple, maxFiles = Infinity, selection = [], loadingText, maxDurationMs } = options;
  const files = await chooseFiles({ accept: `${PICTURES},video/*`, multiple });
  const done = busy(loadingText);
  try {
    if (files.length > maxFiles) options.onTooMany?.();
    const items = await keepFiles(files.slice(0, maxFiles), options, { maxDuration: maxDurationMs });
    return items.filter(({ sku }) => !selection.includes(sku));
  } finally {
    done();
  }
}

/** Lets the user pick and crop one picture. The result is a new picture. */
export async function openCropper(options: CropOptions & KeepOptions): Promise<LibraryItem[]> {
  const files = await chooseFiles({ accept: PICTURES });
  const done = busy(options.loadingText);
  try {
    const [picture] = await keepFiles(files, options);
    if (!picture) return [];
    const { crop } = await loadCropper();
    const part = await crop(picture, options, done).catch(() => {
      // a format that this browser can't show, or a video
      options.onUnreadable?.(files.map(({ name }) => name));
      throw new PickFailure('other');
    });
    if (!part) throw new PickFailure('cancelled');
    return [part];
  } finally {
    done();
  }
}
