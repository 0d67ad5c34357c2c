import type { Reporter } from 'vitest/node';

/** Ends a run with its result in one plain line; a file or a process that failed outside its tests counts too. */
export default class PrintCounts implements Reporter {
  onTestRunEnd: Reporter['onTestRunEnd'] = (files, errors) => {
    const tests = files.flatMap((file) => [...file.children.allTests()]);
    const count = (state: string) => tests.filter((test) => test.result().state === state).length;
    const failedFiles = files.filter((file) => file.errors().length > 0).length;
    const failed = count('failed') + failedFiles + errors.length;
    console.log(`\n${count('passed')} passed, ${failed} failed`);
  };
}
