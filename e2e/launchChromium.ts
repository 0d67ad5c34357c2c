import { type Browser, chromium, type LaunchOptions } from 'playwright-core';
import { findChromium } from './findChromium';

export function launchChromium(options: LaunchOptions = {}): Promise<Browser> {
  // Chromium's own walls don't stand when root runs it, as in CI.
  const args = process.getuid?.() === 0 ? ['--no-sandbox'] : [];
  return chromium.launch({ executablePath: findChromium(), args, ...options });
}
