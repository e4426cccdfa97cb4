/** Creates a function that runs operations one after another, in the order of the calls. The first waits for `before`. */
export function createQueue(before: Promise<unknown> = Promise.resolve()) {
  let last = before;
  return <Result>(run: () => Result | Promise<Result>): Promise<Result> => {
    const result = last.then(run);
    last = result.catch(() => undefined);
    return result;
  };
}
