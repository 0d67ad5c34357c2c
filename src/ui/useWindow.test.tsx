// @vitest-environment jsdom
import { renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { resizeWindow } from '../testing/resizeWindow';
import { useWindow } from './useWindow';
import { getDialogPanelMaxHeight } from './window/getDialogPanelMaxHeight';
import { getDialogScrollChromeReserve } from './window/getDialogScrollChromeReserve';

// The rows sit on both sides of the limits: 768 isn't wide but 769 is, and a shorter side of 599
// is no tablet. At 800 × 540 the window is wide yet compact, so the panel gets 540 × 0.88 = 475.2,
// rounded to 475.
test.each([
  { width: 1280, height: 800, isWide: true, isTablet: true, panel: 744, reserve: 175 },
  { width: 800, height: 540, isWide: true, isTablet: false, panel: 475, reserve: 230 },
  { width: 769, height: 1024, isWide: true, isTablet: true, panel: 952, reserve: 175 },
  { width: 768, height: 1024, isWide: false, isTablet: true, panel: 952, reserve: 175 },
  { width: 599, height: 900, isWide: false, isTablet: false, panel: 792, reserve: 230 },
])('layouts follow the window to $width × $height', ({ width, height, panel, reserve, ...expected }) => {
  // Drawn before the resize, so a hook that didn't listen would still hold the old size.
  const { result } = renderHook(() => useWindow());
  resizeWindow(width, height);
  expect(result.current).toMatchObject({ width, height, ...expected });
  expect(getDialogPanelMaxHeight(height, width)).toBe(panel);
  expect(getDialogScrollChromeReserve(width, height)).toBe(reserve);
});
