/** Remembers what was made of the latest texts: lists ask for the same ones at every draw. */
export function remember<Value>(make: (text: string) => Value, most = 500): (text: string) => Value {
  const made = new Map<string, Value>();
  return (text) => {
    const value = made.has(text) ? made.get(text)! : make(text);
    // the one asked for last goes last
    made.delete(text);
    made.set(text, value);
    if (made.size > most) made.delete(made.keys().next().value!);
    return value;
  };
}
