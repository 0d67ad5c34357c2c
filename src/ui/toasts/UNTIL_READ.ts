/** For what somebody has to do something about, whoever works here by then. */
export const UNTIL_READ = { duration: 'persistent', survivesLogout: true } as const;
