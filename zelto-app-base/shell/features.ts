import { awaitScript, loadWhenIdle, reportFaultyScript } from 'platform/scripts';
import { informOfMissingScript } from 'zelto-app-base/alerts/missingScript';
import type { Dispatched, StoreAction, ThunkAction } from 'zelto-app-base/store/types';

type Operation = (...values: never[]) => StoreAction | ThunkAction;

type OperationNames<Module> = { [Name in keyof Module]: Module[Name] extends Operation ? Name : never }[keyof Module];

type LoadedOnCall<Run> = Run extends Operation
  ? (...values: Parameters<Run>) => ThunkAction<Promise<Awaited<Dispatched<ReturnType<Run>>> | undefined>>
  : never;

/**
 * Returns the operations of a feature whose script is loaded on the first call. They run in the order of the calls, and
 * always after the calling code, even if the script is already loaded. If loading fails they do nothing, and the next
 * call tries again.
 */
export function feature<Module extends object>(load: () => Promise<Module>) {
  let loading: Promise<Module | undefined> | undefined;

  function getModule(): Promise<Module | undefined> {
    loading ??= load().catch((failure: unknown) => {
      loading = undefined;
      reportFaultyScript(failure);
      return undefined;
    });
    return loading;
  }

  loadWhenIdle(getModule);

  return <Name extends OperationNames<Module>>(name: Name): LoadedOnCall<Module[Name]> => {
    // without a message the user wouldn't know why no screen opens
    const isOpener = /^(open|show)/.test(String(name));
    const call =
      (...values: never[]): ThunkAction<Promise<unknown>> =>
      async (dispatch) => {
        const module = await (isOpener ? awaitScript(getModule()) : getModule());
        if (!module && isOpener) informOfMissingScript();
        return module && dispatch((module[name] as Operation)(...values));
      };
    return call as unknown as LoadedOnCall<Module[Name]>;
  };
}
