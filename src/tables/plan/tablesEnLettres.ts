import { remembered } from '../../data/remembered';
import { FloorPlanService } from '../FloorPlanService';
import { trierCodesNaturellement } from './codes';
import { tablesDuPlan } from './tablesDuPlan';

/** The tables of the plan that can't be written with digits, such as T4 on the terrace. */
export const tablesEnLettres = remembered(['Configuration', 'Salle', 'ElementPlan'], () => {
  if (!FloorPlanService.isActive()) return [];
  const tables = FloorPlanService.getSalles().flatMap(({ id }) =>
    tablesDuPlan(FloorPlanService.getElements(id)),
  );
  const codes = tables.map(({ codeTable }) => codeTable.trim()).filter((code) => !/^\d+$/.test(code));
  return trierCodesNaturellement([...new Set(codes)]);
});
