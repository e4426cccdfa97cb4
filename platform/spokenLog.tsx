import { cutInvisible } from './components/longText';
import { SPOKEN_LINES, unseen } from './readOut';

export interface SpokenLine {
  id: number;
  text: string;
}

/** Invisible lines that screen readers announce when they are added. It must be mounted before the first line. */
export function SpokenLog({ lines }: { lines: readonly SpokenLine[] }) {
  return (
    <div role="log" style={unseen}>
      {lines.map(({ id, text }) => (
        <p key={id}>{cutInvisible(text, SPOKEN_LINES)}</p>
      ))}
    </div>
  );
}
