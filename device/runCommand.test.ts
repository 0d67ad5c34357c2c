import { expect, test } from 'vitest';
import { runCommand } from './runCommand';

test('a command may say much, is asked nothing back, and tells at the end why it failed', async () => {
  // 3 MB, then a question that nobody will answer.
  await runCommand('sh', '-c', 'head -c 3000000 /dev/zero; head -c 3000000 /dev/zero >&2; ! read answer');
  await expect(runCommand('sh', '-c', 'echo no room >&2; exit 3')).rejects.toThrow('ended with 3: no room');
  await expect(runCommand('no such command')).rejects.toThrow('ENOENT');
});
