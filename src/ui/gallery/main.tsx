import { createRoot } from 'react-dom/client';
import { type Platform, providePlatform } from '../../platform/platform';
import { ThemeProvider } from '../theme/ThemeProvider';
import { ToastProvider } from '../toasts/ToastProvider';
import { Gallery } from './Gallery';

// The gallery runs without a device; it only needs to remember the theme.
providePlatform({
  keyValue: {
    get: async (key: string) => localStorage.getItem(key),
    set: async (key: string, value: string) => localStorage.setItem(key, value),
  },
} as unknown as Platform);

createRoot(document.getElementById('root')!).render(
  <ThemeProvider>
    <ToastProvider>
      <Gallery />
    </ToastProvider>
  </ThemeProvider>,
);
