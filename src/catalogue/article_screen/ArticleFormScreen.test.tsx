// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { AroundScreen } from '../../testing/AroundScreen';
import { findButton } from '../../testing/findButton';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { ArticleService } from '../ArticleService';
import { ArticleFormScreen } from './ArticleFormScreen';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(async () => {
  // Unmounts before the register closes, so no screen is left reading from a closed one.
  cleanup();
  await register.close();
});

const type = (placeholder: string, text: string) =>
  fireEvent.change(screen.getByPlaceholderText(placeholder), { target: { value: text } });
/**
 * The async act also lets the promises settle that the click sets off, as saving goes on after the
 * handler has returned.
 */
const press = (name: string) => act(async () => void fireEvent.click(findButton(name)));

it('an article made and changed on the screen of its own keeps its description and its kind of price', async () => {
  const onNavigateBack = vi.fn();
  const { unmount } = render(<ArticleFormScreen onNavigateBack={onNavigateBack} />, {
    wrapper: AroundScreen,
  });
  type('Ex: Pizza Margherita', ' Pizza ');
  // A negative price is refused before anything is stored; its message has to be confirmed before
  // the form is used again.
  type('Ex: 15.50', '-1');
  await press('Créer');
  expect(screen.getByText('Le prix doit être un nombre positif')).toBeTruthy();
  await press('OK');
  type('Ex: 15.50', '15,50');
  type("Description de l'article (optionnel)", 'Au feu de bois');
  await press('Créer');
  fireEvent.click(await screen.findByText('OK'));
  expect(onNavigateBack).toHaveBeenCalledOnce();
  // Without this the second screen would stand beside the first, and the searches by text would
  // find two of a kind.
  unmount();

  const article = ArticleService.getAllArticles().first()!;
  expect(article).toMatchObject({ libelle: 'Pizza', prix: 15.5, prixType: 'unique', typeArticle: 'normal' });
  // Changes the kind of price behind the screen, which has no field for it. The save below must
  // hand the stored kind on for the last expectation to hold.
  await ArticleService.updateArticle(article.id, { libelle: 'Pizza', prixType: 'ouvert' });
  render(<ArticleFormScreen isModal article={article} onNavigateBack={() => {}} />, {
    wrapper: AroundScreen,
  });
  expect(await screen.findByDisplayValue('Au feu de bois')).toBeTruthy();
  await press('Modifier');
  expect(await screen.findByText('Article modifié avec succès')).toBeTruthy();
  expect(article.prixType).toBe('ouvert');
});
