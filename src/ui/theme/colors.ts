/**
 * Holds the colours of both modes under the same names, so a component can use a name without
 * asking which mode is on. The light palette sets the names, and the dark one is checked against
 * them.
 */
const light = {
  primary: '#1968F1',
  /** What is written on a solid colour. */
  onPrimary: '#FFFFFF',
  secondary: '#7828c8',
  accent: '#FF9500',
  background: '#F3F5F9',
  surface: '#FFFFFF',
  surfaceVariant: '#EBEEF3',
  surfaceTertiary: '#CFD5DE',
  text: '#0D121B',
  textSecondary: '#646B76',
  textTertiary: '#7F8793',
  success: '#15803D',
  warning: '#B45309',
  error: '#DC2626',
  info: '#007AFF',
  border: '#C3C6CC',
  borderLight: '#E2E6EB',
  placeholder: '#7F8793',
  disabled: '#7F8793',
  overlay: 'rgba(0,0,0,0.4)',
};

/**
 * Keeps the names of `light` but allows other values: a colour added there is a type error until
 * `dark` has it too.
 */
export type ThemeColors = Readonly<Record<keyof typeof light, string>>;

/**
 * `border` is translucent here and takes on what lies below it. Being no six-digit colour, it
 * can't be given to `tint`.
 */
const dark: ThemeColors = {
  primary: '#1968F1',
  onPrimary: '#FFFFFF',
  secondary: '#9353d3',
  accent: '#FF9500',
  background: '#060B14',
  surface: '#161C25',
  surfaceVariant: '#232934',
  surfaceTertiary: '#3A4352',
  text: '#FFFFFF',
  textSecondary: '#8B93A0',
  textTertiary: '#6E7581',
  success: '#17c964',
  warning: '#f5a524',
  error: '#FF3B30',
  info: '#007AFF',
  border: 'rgba(255, 255, 255, 0.15)',
  borderLight: '#232934',
  placeholder: '#6E7581',
  disabled: '#6E7581',
  overlay: 'rgba(0,0,0,0.6)',
};

/** The palettes of the two modes. `primary` keeps six digits: `tint` appends an alpha byte to it. */
export const colors: Readonly<Record<'light' | 'dark', ThemeColors>> = { light, dark };
