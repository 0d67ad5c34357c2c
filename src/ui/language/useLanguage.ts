/*
 * Hands out the language choice, and throws where the context still has its default null.
 */
import { useContext } from 'react';
import { type LanguageChoice, LanguageContext } from './LanguageContext';

export function useLanguage(): LanguageChoice {
  const choice = useContext(LanguageContext);
  if (!choice) throw new Error('useLanguage must be used within a LanguageProvider');
  return choice;
}
