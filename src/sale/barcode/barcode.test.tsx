// @vitest-environment jsdom
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { BarcodeService } from '../../catalogue/BarcodeService';
import { RealmService } from '../../data/RealmService';
import { platform, providePlatform } from '../../platform/platform';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { useBarcodeUnknown } from './useBarcodeUnknown';

let register: TestRegister;
// Each test gets a register of its own, so articles written by one aren't found by the next.
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(async () => {
  // Real time returns first, or the closing below could wait on a clock that nobody advances.
  vi.useRealTimers();
  cleanup();
  await register.close();
});

test('a code finds the active article that carries exactly it', () => {
  const realm = RealmService.getRealm();
  const article = { prix: 4, prixType: 'fixe', typeArticle: 'article', dateCreation: new Date() };
  realm.write(() => {
    realm.create('Article', {
      ...article,
      id: 'old',
      libelle: 'Old',
      actif: false,
      codesBarre: ['76', '77'],
    });
    realm.create('Article', { ...article, id: 'a', libelle: 'A', actif: true, codesBarre: ['761', '76'] });
    realm.create('Article', { ...article, id: 'b', libelle: 'B', actif: true, codesBarre: ['76'] });
  });
  // "76" is on all three articles, yet the inactive one is passed over and "a" is found. "77" is
  // only on the inactive one, and "7" merely begins a stored code.
  const found = ['76', '761', '77', '7', ''].map((code) => BarcodeService.findArticleByBarcode(code)?.id);
  expect(found).toEqual(['a', 'a', undefined, undefined, undefined]);
  expect(BarcodeService.findArticleByBarcode('76')).toMatchObject({ nom: 'A', groupesOptions: [] });
});

test('an unknown code is shown for five seconds, also when another one follows', async () => {
  const sound = { play: vi.fn(), release: vi.fn() };
  const vibrate = vi.fn();
  providePlatform({ ...platform, signals: { vibrate, loadSound: async () => sound } });
  const { result, unmount } = renderHook(useBarcodeUnknown);
  // Lets the promise of `loadSound` settle, so that the sound is in place before the first alarm
  // plays it.
  await act(async () => {});
  vi.useFakeTimers();
  const pass = (ms: number) => act(() => vi.advanceTimersByTime(ms));

  // The second code comes at 3000 ms and starts the five seconds anew: both codes still show at
  // 7900 ms, and both go at 8000 ms.
  act(() => result.current.showError('1'));
  pass(3000);
  act(() => result.current.showError('2'));
  pass(4900);
  expect(result.current).toMatchObject({ visible: true, unknownCode: '1\n2' });
  pass(100);
  expect(result.current).toMatchObject({ visible: false, unknownCode: '' });
  expect([sound.play, vibrate].map((alarm) => alarm.mock.calls.length)).toEqual([2, 2]);
  // Unmounting has to give the loaded sound back.
  unmount();
  expect(sound.release).toHaveBeenCalled();
});
