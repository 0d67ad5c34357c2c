/*
 * Gives the German side of the report texts, empty like the French table that types it.
 */
import type { reports as fr } from '../fr/reports';
import type { Translation } from '../TextKey';

/**
 * Stays valid only as long as the French table has no keys; each one added there needs its German
 * text here.
 */
export const reports: Translation<typeof fr> = {};
