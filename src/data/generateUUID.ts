/**
 * The id of a new record. It will meet those that other registers make, so no two may ever be the same. It begins with
 * the time: records of one sale then lie side by side in each index, and storing them changes few of its pages.
 */
export function generateUUID(): string {
  const time = Date.now().toString(16).padStart(12, '0');
  return `${time.slice(0, 8)}-${time.slice(8)}${crypto.randomUUID().slice(13)}`;
}
