import { isObject } from '../../platform/isObject';

/** The courses that were called for an order, as its ticket keeps them; none when that can't be read. */
export function readCalledCourses(text: string | null | undefined): Readonly<Record<string, unknown>> {
  try {
    const suites: unknown = JSON.parse(text || '{}');
    return isObject(suites) ? suites : {};
  } catch {
    return {};
  }
}
