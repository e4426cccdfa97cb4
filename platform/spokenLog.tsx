import { cutUnseen } from './components/longText';
import { SPOKEN_LINES, unseen } from './readOut';

export interface SpokenLine {
  id: number;
  text: string;
}

/** Has to be there before its first line. Screen readers say each line as it is added; nobody sees them. */
export function SpokenLog({ lines }: { lines: readonly SpokenLine[] }) {
  return (
    <div role="log" style={unseen}>
      {lines.map(({ id, text }) => (
        <p key={id}>{cutUnseen(text, SPOKEN_LINES)}</p>
      ))}
    </div>
  );
}
