/// <reference types="vite/client" />
import initSqlJs, { type SqlJsStatic } from 'sql.js';
import { QuickTextDecoder } from './QuickTextDecoder';

const underNode = typeof process !== 'undefined' && Boolean(process.versions?.node);

let loading: Promise<SqlJsStatic> | undefined;

/** SQLite compiled for the page; loaded once, and tried again after a failure. */
export function loadSqlite(): Promise<SqlJsStatic> {
  loading ??= load().catch((error) => {
    loading = undefined;
    throw error;
  });
  return loading;
}

async function load(): Promise<SqlJsStatic> {
  if (underNode) return start();
  // Fetched here, because `initSqlJs` would keep a failure for good, as a browser does with a module.
  const program = new URL('../../../node_modules/sql.js/dist/sql-wasm-browser.wasm', import.meta.url);
  const answer = await fetch(program);
  if (!answer.ok) throw new Error(`Failed to fetch SQLite: ${answer.status}`);
  return start(await answer.arrayBuffer());
}

/** It takes the decoder that it finds as it starts, and can't be given another one. */
function start(wasmBinary?: ArrayBuffer): Promise<SqlJsStatic> {
  const { TextDecoder } = globalThis;
  globalThis.TextDecoder = QuickTextDecoder;
  try {
    return initSqlJs({ useOldExtensionFunctions: false, ...(wasmBinary && { wasmBinary }) });
  } finally {
    globalThis.TextDecoder = TextDecoder;
  }
}

let failure: unknown;

/**
 * What SQLite's file system throws when it can't do something; SQLite takes nothing else for a failed read. It hands
 * one out to whoever brings a file of an impossible length, and never closes that, so it is asked once.
 */
export function failureOf({ Database }: SqlJsStatic): unknown {
  try {
    if (!failure) new Database({ length: -1, subarray() {} } as never).close();
  } catch (error) {
    failure = error;
  }
  if (!failure) throw new Error('This SQLite can’t be told of a failed read');
  return failure;
}
