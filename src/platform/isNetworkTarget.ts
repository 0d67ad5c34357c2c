const HOST = /^[a-z0-9_]([a-z0-9_-]*[a-z0-9_])?(\.[a-z0-9_]([a-z0-9_-]*[a-z0-9_])?)*\.?$/i;

/** Whether this names a machine and one of its ports, and nothing else: such rows also come from outside. */
export function isNetworkTarget(host: unknown, port: unknown): boolean {
  return (
    typeof host === 'string' &&
    host.length <= 253 &&
    HOST.test(host) &&
    Number.isInteger(port) &&
    (port as number) >= 1 &&
    (port as number) <= 65535
  );
}
