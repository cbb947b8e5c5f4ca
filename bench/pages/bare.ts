import initSqlJs from 'sql.js';
import wasmUrl from 'sql.js/dist/sql-wasm-browser.wasm?url';
import { bareStatements, runBare } from './bareEngine';

// A page that only loads the engine and imports the course, the two files side by side.

const [{ Database }, content] = await Promise.all([
  initSqlJs({ locateFile: () => wasmUrl }),
  fetch('data/content/es/zorv_content_en_es.json').then((response) => response.json()),
]);
runBare(new Database(), bareStatements(content, { learned: 'es', translation: 'en', monolingual: false, hasPronunciation: false }));
document.body.innerHTML = '<p>Imported</p>';
