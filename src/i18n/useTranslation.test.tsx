// @vitest-environment jsdom
import { act, render, screen } from '@testing-library/react';
import { memo } from 'react';
import { expect, it } from 'vitest';
import { i18n } from './i18n';
import { useTranslation } from './useTranslation';

/**
 * `memo` skips the redraw while `t` is the same function, so the test passes because the hook
 * makes a new `t` for each language.
 */
const Label = memo(({ t }: { t: typeof i18n.t }) => <b>{t('common.cancel')}</b>);

function Screen() {
  const { t } = useTranslation();
  return <Label t={t} />;
}

it('draws a screen and the children that were handed its texts again in the new language', async () => {
  render(<Screen />);
  expect(screen.getByText('Annuler')).toBeTruthy();
  // Awaited inside `act`: Italian is fetched first, and the redraw follows.
  await act(() => i18n.changeLanguage('it'));
  expect(screen.getByText('Annulla')).toBeTruthy();
});
