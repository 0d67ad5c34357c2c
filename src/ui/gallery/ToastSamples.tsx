/*
 * Offers one button for each kind of toast and one that clears them, all through the object from
 * `useToast`; `main.tsx` puts a `ToastProvider` above it.
 */
import { Button } from '../Button';
import { useToast } from '../toasts/useToast';

export function ToastSamples() {
  // `clearAllToasts` is handed over unbound, so it must work without `this`.
  const toast = useToast();
  return (
    <>
      <Button
        variant="surface"
        title="Success"
        onPress={() => toast.showSuccess('Article ajouté : Café crème')}
      />
      <Button
        variant="surface"
        title="Error"
        onPress={() => toast.showError('L’imprimante de la cuisine ne répond pas. Le bon n’est pas sorti.')}
      />
      <Button variant="surface" title="Warning" onPress={() => toast.showWarning('', 'Plus de papier')} />
      <Button
        variant="surface"
        title="Info that stays"
        onPress={() => toast.showInfo('Mise à jour prête', 'Version 1.8', { duration: 'persistent' })}
      />
      <Button variant="ghost" title="Clear" onPress={toast.clearAllToasts} />
    </>
  );
}
