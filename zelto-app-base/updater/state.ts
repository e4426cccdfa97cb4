/*
 * Tracks the installed script package, the progress of an update and the switch for testing. Each
 * action creator has one matching case in the reducer, which changes just the fields that action
 * carries. Only part of the state goes into storage: the progress and status of an update belong
 * to the current run and start again as null.
 */
import { pick } from 'es-toolkit';
import type { UpdateStatus } from 'platform/updates';
import { change } from 'zelto-app-base/model/change';
import type { StoreAction } from 'zelto-app-base/store/types';

/** State of script updates, and whether this device is used for testing. */
interface UpdaterState {
  /** Label of the installed package. */
  packageLabel: string | null;
  /**
   * False here doesn't prove that the testers' tools are hidden: isStaging also returns true when
   * the __STAGING__ flag is set.
   */
  staging: boolean;
  /** Received bytes of the current download, and its total size. */
  downloadProgress: number | null;
  packageSize: number | null;
  /**
   * Null until the first status arrives. The value 'installed' is what hasPendingUpdate looks for.
   */
  updateStatus: UpdateStatus | null;
  updateTime: number | null;
}

export const CHANGE_UPDATE_STATUS = 'UPDATER_ACTIONS/CHANGE_UPDATE_STATUS';
export const CHANGE_PACKAGE_LABEL = 'UPDATER_ACTIONS/CHANGE_PACKAGE_LABEL';
export const CHANGE_DOWNLOAD_PROGRESS = 'UPDATER_ACTIONS/CHANGE_DOWNLOAD_PROGRESS';
export const CHANGE_STAGING = 'UPDATER_ACTIONS/CHANGE_STAGING';

/**
 * The type field tells the variants apart, so each case of the reducer can read just the fields of
 * its own action.
 */
export type UpdaterAction =
  | { type: typeof CHANGE_UPDATE_STATUS; updateStatus: UpdateStatus }
  | { type: typeof CHANGE_PACKAGE_LABEL; packageLabel: string }
  | { type: typeof CHANGE_DOWNLOAD_PROGRESS; downloadProgress: number; packageSize: number }
  | { type: typeof CHANGE_STAGING; staging: boolean };

export function changeUpdateStatus(updateStatus: UpdateStatus): UpdaterAction {
  return { type: CHANGE_UPDATE_STATUS, updateStatus };
}

export function changePackageLabel(packageLabel: string): UpdaterAction {
  return { type: CHANGE_PACKAGE_LABEL, packageLabel };
}

/**
 * Both numbers travel in one action so that they can't come from different downloads: 300 and 1200
 * mean that a quarter has arrived.
 */
export function changeDownloadProgress(downloadProgress: number, packageSize: number): UpdaterAction {
  return { type: CHANGE_DOWNLOAD_PROGRESS, downloadProgress, packageSize };
}

export function changeStaging(staging: boolean): UpdaterAction {
  return { type: CHANGE_STAGING, staging };
}

const initialState: UpdaterState = {
  packageLabel: null,
  staging: false,
  downloadProgress: null,
  packageSize: null,
  updateStatus: null,
  updateTime: null,
};

export function updaterStateReducer(state = initialState, action: StoreAction): UpdaterState {
  switch (action.type) {
    case CHANGE_UPDATE_STATUS:
      return change(state, { updateStatus: action.updateStatus });
    case CHANGE_PACKAGE_LABEL:
      return change(state, { packageLabel: action.packageLabel });
    case CHANGE_DOWNLOAD_PROGRESS:
      return change(state, { downloadProgress: action.downloadProgress, packageSize: action.packageSize });
    case CHANGE_STAGING:
      return change(state, { staging: action.staging });
    // Returning the same object for other actions lets subscribers see that nothing changed.
    default:
      return state;
  }
}

/**
 * Leaves out updateStatus, so after a restore hasPendingUpdate gives false until a new status is
 * set.
 */
export const toJs = (state: UpdaterState) => pick(state, ['packageLabel', 'staging', 'updateTime']);

/**
 * The initial values come first, so a field missing from storage gets its default: { staging: true
 * } restores with packageLabel null. Stored values override the defaults, so the order of the
 * spreads matters.
 */
export const fromJs = (stored: Partial<UpdaterState>): UpdaterState => ({ ...initialState, ...stored });
