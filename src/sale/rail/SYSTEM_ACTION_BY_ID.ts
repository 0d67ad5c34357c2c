/*
 * Indexes the built-in actions by id; unknown ids give undefined.
 */
import { SYSTEM_ACTIONS, type SystemAction } from './SYSTEM_ACTIONS';

export const SYSTEM_ACTION_BY_ID: ReadonlyMap<string, SystemAction> = new Map(
  SYSTEM_ACTIONS.map((action) => [action.id, action]),
);
