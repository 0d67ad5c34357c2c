/// <reference types="vitest/config" />
import react from '@vitejs/plugin-react';
import { defineConfig } from 'vite';

export default defineConfig({
  plugins: [react()],
  resolve: { alias: [{ find: /^react-native$/, replacement: 'react-native-web' }] },
  test: {
    include: ['{src,device,fakes}/**/*.test.{ts,tsx}'],
    environment: 'node',
    server: { deps: { inline: ['react-native-web'] } },
  },
});
