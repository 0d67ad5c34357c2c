import { useEffect, useEffectEvent, useState } from 'react';
import type { Places } from '../../../catalogue/displayOrder';
import type { Voie } from '../../../cloud/edits/CaisseCatalogEditService';
import { CatalogCloudEditGateway } from '../../../cloud/edits/CatalogCloudEditGateway';
import type { CatalogEditOutcome } from '../../../cloud/edits/CatalogEditOperation';
import { SorvakProgrammationSyncController } from '../../../cloud/sync/SorvakProgrammationSyncController';
import { errorText } from '../../../data/errorText';
import { generateUUID } from '../../../data/generateUUID';
import { TextError } from '../../../i18n/TextError';
import { useTranslation } from '../../../i18n/useTranslation';
import { AuthService } from '../../../operators/AuthService';
import { CATALOG_EDIT_PERMISSIONS } from '../../../operators/CATALOG_EDIT_PERMISSIONS';
import { useCurrentOperator } from '../../../operators/useCurrentOperator';
import { useToast } from '../../../ui/toasts/useToast';
import type { CatalogEditRequest, CatalogPendingOp } from './CatalogEditState';
import type { CatalogEdit } from './catalogEdits';
import { createEditQueue } from './createEditQueue';
import { useCatalogEditAccess } from './useCatalogEditAccess';
import { useCatalogEditMode } from './useCatalogEditMode';

type Reason = `cashier.editMode.errors.${'offline' | 'forbidden' | 'moveIncompatible'}`;

const FORBIDDEN = 'cashier.editMode.errors.forbidden';
const REASONS: Readonly<Partial<Record<string, Reason>>> = {
  catalog_edit_offline: 'cashier.editMode.errors.offline',
  caisse_edit_forbidden: FORBIDDEN,
  caisse_edit_user_required: FORBIDDEN,
  caisse_edit_requires_full_tier: FORBIDDEN,
  swap_incompatible: 'cashier.editMode.errors.moveIncompatible',
};

/**
 * Makes the edits of the sale screen's edit mode, one after the other. `edit` fails with what the operator has to know,
 * for dialogs that then stay open, and gives null when the back office refused; `editAtOnce` tells it, for what is gone
 * from the screen by then.
 */
export function useCatalogEdits() {
  const { t } = useTranslation();
  const toasts = useToast();
  const { state, dispatch } = useCatalogEditMode();
  const { voie } = useCatalogEditAccess();
  const operator = useCurrentOperator();
  const [queue] = useState(createEditQueue);
  const [idsOf] = useState(() => new WeakMap<CatalogEditRequest, Map<string, string>>());
  useEditSession(state.active, voie, queue.whenDone);

  async function run<R>({ store, draw }: CatalogEdit<R>): Promise<R | null> {
    // It may have been taken away since the edit mode began.
    const right = CATALOG_EDIT_PERMISSIONS[voie === 'cloud' ? 'cloud' : 'modifier'];
    if (!AuthService.hasPermission(right)) throw new Error('caisse_edit_forbidden');
    const editedBy = operator?.id
      ? { userId: operator.id, userName: operator.nom || operator.prenom }
      : undefined;
    if (voie === 'cloud' && !editedBy) throw new Error('caisse_edit_user_required');
    // One dialog makes one thing, however often it has to try.
    const ids = (state.request && idsOf.get(state.request)) ?? new Map<string, string>();
    if (state.request) idsOf.set(state.request, ids);
    const opId = generateUUID();
    const show = (places: Places) => {
      if (voie === 'cloud') dispatch({ type: 'PENDING_SET', opId, edits: draw(places) });
    };
    show(placesIn(state.pending));
    try {
      const result = await queue.run(() => {
        show(new Map());
        return store({ voie, editedBy, ids });
      });
      if (!isRefused(result)) return result;
      tellRefusal(result);
      return null;
    } finally {
      dispatch({ type: 'PENDING_SET', opId, edits: [] });
    }
  }

  /** What the back office has now is fetched, so that the next try starts from there. */
  function tellRefusal({ conflicts }: CatalogEditOutcome): void {
    if (conflicts.length > 0) toasts.showWarning(t('cashier.editMode.errors.conflict'));
    else toasts.showError(t('cashier.editMode.errors.saveFailed'));
    SorvakProgrammationSyncController.requestSorvakProgrammationSync().catch((error) =>
      console.warn('[CatalogEdit]', error),
    );
  }

  function explain(error: unknown): unknown {
    const reason = error instanceof Error && REASONS[error.message];
    if (!reason) return error;
    if (reason === FORBIDDEN) dispatch({ type: 'EXIT' });
    return new TextError(reason);
  }

  async function edit<R>(wanted: CatalogEdit<R>): Promise<R | null> {
    try {
      return await run(wanted);
    } catch (error) {
      throw explain(error);
    }
  }

  function editAtOnce(wanted: CatalogEdit): void {
    run(wanted).catch((error) => {
      // Edits that ended together fail with one error.
      if (told.has(error)) return;
      told.add(error);
      const explained = explain(error);
      console[explained === error ? 'error' : 'warn']('[CatalogEdit] Échec du mode édition', error);
      toasts.showError(errorText(explained, t('cashier.editMode.errors.saveFailed')));
    });
  }

  return { edit, editAtOnce };
}

const told = new WeakSet<object>();

const isRefused = (result: unknown): result is CatalogEditOutcome =>
  (result as Partial<CatalogEditOutcome> | undefined)?.ok === false;

function placesIn(pending: readonly CatalogPendingOp[]): Places {
  const places = new Map<string, number>();
  for (const op of pending) {
    if (op.kind === 'patchBouton' && op.patch.ordre !== undefined) places.set(op.boutonId, op.patch.ordre);
    if (op.kind === 'patchEcran' && op.patch.ordre !== undefined) places.set(op.ecranId, op.patch.ordre);
  }
  return places;
}

/** The back office hears when an edit mode that went through it has ended, after the last edit. */
function useEditSession(
  isActive: boolean,
  voie: Voie | null,
  whenDone: (work: () => Promise<void>) => void,
): void {
  const isThroughCloud = useEffectEvent(() => voie === 'cloud');
  useEffect(() => {
    if (isActive && isThroughCloud()) return () => whenDone(CatalogCloudEditGateway.endEditSession);
  }, [isActive, whenDone]);
}
