import type { ReactNode } from 'react';

/** A page under tabs: it says what its header adds. */
export type TabPageProps = { headerWith: (label: string, add: () => void) => ReactNode };
