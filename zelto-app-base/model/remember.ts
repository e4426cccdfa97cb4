/** In characters. Longer texts would use too much memory. */
const LONGEST_KEPT = 10_000;

const MOST_KEPT = 500;

/** Caches the results for recent texts, because lists need the same ones at every draw. */
export function remember<Value>(make: (text: string) => Value): (text: string) => Value {
  const made = new Map<string, Value>();
  return (text) => {
    if (text.length > LONGEST_KEPT) return make(text);
    const value = made.has(text) ? made.get(text)! : make(text);
    // moves the text to the end, because the first one is dropped next
    made.delete(text);
    made.set(text, value);
    if (made.size > MOST_KEPT) made.delete(made.keys().next().value!);
    return value;
  };
}

/** Runs the function only if its inputs differ from the last call. For selectors that run on every store change. */
export function rememberLast<Inputs extends readonly unknown[], Output>(work: (...inputs: Inputs) => Output) {
  let last: { inputs: Inputs; output: Output } | undefined;
  return (...inputs: Inputs): Output => {
    if (!last?.inputs.every((input, at) => input === inputs[at])) last = { inputs, output: work(...inputs) };
    return last.output;
  };
}
