/** The import was refused because it would delete sales; whoever may decide that can ask for it again. */
export class VentesEnregistrees extends Error {
  constructor() {
    super(
      'Des ventes sont enregistrées sur cette caisse : la nouvelle configuration les supprimerait. Rien n’a été modifié.',
    );
  }
}
