/**
 * When something is changed that was last changed then: always later, also where another register's clock is ahead, so
 * that every register takes the change for the newer one.
 */
export const dateOfChange = (former: Date | null | undefined, now = new Date()): Date =>
  former && former >= now ? new Date(former.getTime() + 1) : now;
