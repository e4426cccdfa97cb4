/** In characters: longer texts would fill the memory. */
const LONGEST_KEPT = 10_000;

/** Remembers what was made of the latest texts: lists ask for the same ones at every draw. */
export function remember<Value>(make: (text: string) => Value, most = 500): (text: string) => Value {
  const made = new Map<string, Value>();
  return (text) => {
    if (text.length > LONGEST_KEPT) return make(text);
    const value = made.has(text) ? made.get(text)! : make(text);
    // the one asked for last goes last
    made.delete(text);
    made.set(text, value);
    if (made.size > most) made.delete(made.keys().next().value!);
    return value;
  };
}

/** For what is asked at every change of the store: it works only when its inputs are others than the last time. */
export function rememberLast<Inputs extends readonly unknown[], Output>(work: (...inputs: Inputs) => Output) {
  let last: { inputs: Inputs; output: Output } | undefined;
  return (...inputs: Inputs): Output => {
    if (!last?.inputs.every((input, at) => input === inputs[at])) last = { inputs, output: work(...inputs) };
    return last.output;
  };
}
