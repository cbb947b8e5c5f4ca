import { defineConfig } from 'vite';

/** What roads load into a page beside the built app. Never a part of the project's `dist/`. */
export default defineConfig({
  publicDir: false,
  build: {
    outDir: 'node_modules/.tools',
    minify: false,
    rolldownOptions: {
      input: ['test/phone.ts', 'test/storeProgress.ts'],
      preserveEntrySignatures: 'exports-only',
      output: { entryFileNames: 'test/[name].js' },
    },
  },
});
