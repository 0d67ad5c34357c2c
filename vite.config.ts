/// <reference types="vitest/config" />
import react from '@vitejs/plugin-react';
import { defineConfig } from 'vite';

export default defineConfig({
  plugins: [react()],
  resolve: { alias: [{ find: /^react-native$/, replacement: 'react-native-web' }] },
  // The page comes from the same machine, so its size costs no waiting.
  build: { chunkSizeWarningLimit: 10_000 },
  test: {
    include: ['{src,device,fakes}/**/*.test.{ts,tsx}'],
    environment: 'node',
    server: { deps: { inline: ['react-native-web'] } },
  },
});
