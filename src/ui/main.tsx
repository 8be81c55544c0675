import { createRoot } from 'react-dom/client';
import { FirstPage } from './first-page.tsx';

const root = document.getElementById('root');
if (!root) throw new Error('The page has no root element');
createRoot(root).render(<FirstPage />);
