// @vitest-environment jsdom
import { renderHook, waitFor } from '@testing-library/react';
import { expect, it } from 'vitest';
import { platform } from '../platform/platform';
import { freshRegister } from '../testing/freshRegister';
import { useBoSyncTier } from './useBoSyncTier';

it('starts from what was last read and follows the stored tier only when asked', async () => {
  const register = await freshRegister();
  const store = (tier: string) => platform.keyValue.set('@quillora_bo_sync_tier', tier);
  await store('reporting');
  const shown = renderHook(useBoSyncTier);
  expect(shown.result.current).toMatchObject({ tier: 'none', isFull: false });
  await waitFor(() => expect(shown.result.current.tier).toBe('reporting'));

  await store('full');
  const next = renderHook(useBoSyncTier);
  expect(next.result.current.tier).toBe('reporting');
  await waitFor(() => expect(next.result.current).toMatchObject({ tier: 'full', isFull: true }));
  expect(shown.result.current.tier).toBe('reporting');

  await store('anything else');
  shown.result.current.refresh();
  await waitFor(() => expect(shown.result.current.tier).toBe('none'));
  await register.close();
});
