// The yardstick for loading: one row and nothing of ours.
import { createRoot } from 'react-dom/client';
import { Post, samples } from './samples';

createRoot(document.getElementById('root')!).render(<Post sample={samples(1)[0]!} />);
