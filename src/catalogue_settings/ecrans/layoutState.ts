/** Where somebody is who arranges the buttons of a screen, and what they have selected. */
export type LayoutState = {
  readonly ecranId: string | null;
  /** The folders that lead to the level shown, from the top, "0". */
  readonly levelStack: readonly string[];
  /** A tap selects a button rather than opening it. */
  readonly editMode: boolean;
  readonly selectedIds: ReadonlySet<string>;
};

const TOP = ['0'];

export const openLayout = (ecranId: string | null): LayoutState => ({
  ecranId,
  levelStack: TOP,
  editMode: false,
  selectedIds: new Set(),
});

export const getCurrentParentId = ({ levelStack }: LayoutState) => levelStack.at(-1)!;

/** What is selected stays so, also on another screen. */
export const selectEcran = (state: LayoutState, ecranId: string | null): LayoutState => ({
  ...state,
  ecranId,
  levelStack: TOP,
});

export const enterFolder = (state: LayoutState, id: string): LayoutState => ({
  ...state,
  levelStack: [...state.levelStack, id],
});

export const leaveFolder = (state: LayoutState): LayoutState => ({
  ...state,
  levelStack: state.levelStack.length > 1 ? state.levelStack.slice(0, -1) : TOP,
});

export const toggleEditMode = (state: LayoutState): LayoutState => ({
  ...state,
  editMode: !state.editMode,
  selectedIds: new Set(),
});

export const select = (state: LayoutState, ids: readonly string[]): LayoutState => ({
  ...state,
  selectedIds: new Set(ids),
});

export function toggleSelected(state: LayoutState, id: string): LayoutState {
  const selectedIds = new Set(state.selectedIds);
  if (!selectedIds.delete(id)) selectedIds.add(id);
  return { ...state, selectedIds };
}
