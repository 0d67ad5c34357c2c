/** Whether a stored setting is switched on. */
export function parseBooleanConfig(value: unknown): boolean {
  return value === true || value === 1 || value === 'true' || value === '1';
}
