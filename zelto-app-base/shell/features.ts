import { awaitScript, loadWhenIdle, reportFaultyScript } from 'platform/scripts';
import { informOfMissingScript } from 'zelto-app-base/alerts/missingScript';
import type { Dispatched, StoreAction, ThunkAction } from 'zelto-app-base/store/types';

type Operation = (...values: never[]) => StoreAction | ThunkAction;

type OperationNames<Module> = { [Name in keyof Module]: Module[Name] extends Operation ? Name : never }[keyof Module];

type LoadedOnCall<Run> = Run extends Operation
  ? (...values: Parameters<Run>) => ThunkAction<Promise<Awaited<Dispatched<ReturnType<Run>>> | undefined>>
  : never;

/**
 * A feature whose scripts are loaded when one of its operations is first called. Gives those operations by their names.
 * They run in the order of their calls and always after the code that calls them, also once the feature is there. When it
 * can't be loaded they do nothing, and the next call tries again.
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
    // nothing else shows that a screen is to come, or why it doesn't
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
