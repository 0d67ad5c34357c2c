/// <reference types="vitest/config" />
import react from '@vitejs/plugin-react';
import { defineConfig } from 'vite';

// Tests run where the clock changes twice a year; worker threads take their time zone from here.
if (process.env.VITEST) process.env.TZ = 'Europe/Zurich';

const UNIT = {
  environment: 'node',
  setupFiles: ['src/testing/bePatient.ts', 'src/testing/expectConsole.ts'],
  // Only catches what hangs; a busy machine may take its time.
  testTimeout: 60_000,
  hookTimeout: 60_000,
};
/** The driver of serial lines wakes up in the main thread when a full line moves on: there it ends the whole run. */
const FULL_SERIAL_LINE = 'src/printing/portPrinters.test.ts';

export default defineConfig({
  plugins: [react()],
  resolve: { alias: [{ find: /^react-native$/, replacement: 'react-native-web' }] },
  // react-native-web still calls the window by Node's name when an animation is cut short.
  define: { global: 'globalThis' },
  // The page comes from the same machine, so its size costs no waiting.
  build: {
    chunkSizeWarningLimit: 10_000,
    // The register, and the window that faces the guest.
    rolldownOptions: { input: ['index.html', 'guest.html'] },
  },
  test: {
    reporters: ['default', './src/testing/PrintCounts.ts'],
    projects: [
      {
        extends: true,
        test: {
          ...UNIT,
          name: 'unit',
          include: ['{src,device,fakes}/**/*.test.{ts,tsx}'],
          exclude: [FULL_SERIAL_LINE],
          pool: 'threads',
        },
      },
      { extends: true, test: { ...UNIT, name: 'unit-process', include: [FULL_SERIAL_LINE], pool: 'forks' } },
      {
        extends: true,
        test: {
          name: 'journeys',
          include: ['e2e/**/*.test.ts'],
          testTimeout: 180_000,
          hookTimeout: 60_000,
          // Each has a browser, a register and often more: a few at a time, after the unit tests.
          sequence: { groupOrder: 1 },
          maxWorkers: 3,
        },
      },
    ],
  },
});
