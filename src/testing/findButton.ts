/**
 * The button that reads, or is labelled, exactly so; of several the one in the topmost dialog. Testing Library's own
 * search by role takes 0.1 s in a screen full of keys.
 */
export function findButton(name: string): HTMLButtonElement {
  const found = [...document.querySelectorAll('button')].findLast(
    (button) => (button.getAttribute('aria-label') ?? textWithoutIcons(button)) === name,
  );
  if (!found) throw new Error(`There is no button "${name}"`);
  return found;
}

function textWithoutIcons({ textContent }: HTMLElement): string {
  return textContent.replace(/\p{Co}/gu, '');
}
