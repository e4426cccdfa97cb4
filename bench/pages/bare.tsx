// The baseline for loading: a single row without any of our code.
import { createRoot } from 'react-dom/client';
import { Post, samples } from './samples';

createRoot(document.getElementById('root')!).render(<Post sample={samples(1)[0]!} />);
