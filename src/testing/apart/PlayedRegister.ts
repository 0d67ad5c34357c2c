/*
 * Builds one working cash register for a test out of modules loaded for it, and lets others read
 * what it holds. `start` loads the modules, seeds settings, taxes and articles, and puts spies in
 * place of printing and the cash drawer. Tests then act through `own`, while `due`, `taken`,
 * `billed` and `holds` turn rows of the realm into plain values that can be compared before and
 * after a tap, or between registers. Table locks have two ends here: frames leave through
 * `shareTables` and come in through `hearOfTable`.
 */
import { expect, vi } from 'vitest';
import { roundToStep } from '../../data/money/roundToStep';
import { QL_DEFAULT_IDS } from '../../data/QL_DEFAULT_IDS';
import { seedProfils } from '../../data/taxes/seedProfils';
import { seedTaxes } from '../../data/taxes/seedTaxes';
import type { MultiCaisseLocks } from '../../mesh/locks/MultiCaisseLocks';
import type { MeshFrame } from '../../mesh/transport/MeshFrame';
import type { SeparationContext } from '../../payment/separation/SeparationContext';
import { separateRegister } from '../separateRegister';
import type { PlayedGuests } from './PlayedGuests';
import type { PlayedScreen } from './PlayedScreen';

/**
 * The imports run when `separateRegister` calls this, not when this module loads. A static import
 * of one of these would give all registers the same module and so the same state. Where two
 * modules export the same name, the later spread wins.
 */
const load = async () => ({
  ...(await import('../../backup/BackupService')),
  ...(await import('../../cart/courses/SuiteService')),
  ...(await import('../../cart/operation/cartOperation')),
  ...(await import('../../cart/paiements/hasUnstoredMoney')),
  ...(await import('../../cart/ticketActions')),
  ...(await import('../../cart/ticketStore')),
  ...(await import('../../cart/paiements/paiementStore')),
  ...(await import('../../data/RealmService')),
  ...(await import('../../data/tellOthers')),
  ...(await import('../../journal/actions/reopenSale')),
  ...(await import('../../mesh/MultiCaisseSyncService')),
  ...(await import('../../mesh/locks/MultiCaisseLocks')),
  ...(await import('../../payment/moves/joinOpenCart')),
  ...(await import('../../payment/SeparationNoteService')),
  ...(await import('../../payment/TicketFinalizationService')),
  ...(await import('../../payment/TicketLoadingService')),
  ...(await import('../../payment/separation/partEncaissee')),
  ...(await import('../../platform/platform')),
  ...(await import('../../printing/ProductionPrintService')),
  ...(await import('../../printing/slips/forgetSlip')),
  ...(await import('../../printing/slips/slipOutbox')),
  ...(await import('../../printing/slips/withoutTakenOff')),
  ...(await import('../../ticket_panel/line/supprimerCommande')),
  ...(await import('../../ui/layers/topLayer')),
  ...(await import('../addArticle')),
  ...(await import('../addMode')),
  ...(await import('../addPrepStation')),
  ...(await import('../forgetSale')),
  ...(await import('../writeSettings')),
  ...(await import('../../system_settings/reset/deleteAllSales')),
  ...(await import('../../tickets/TicketService')),
  ...(await import('../../tickets/tiroir/sessions')),
  ...(await import('../../tickets/copies/catchUp')),
  ...(await import('../../tickets/copies/joinCopies')),
  ...(await import('../../tickets/copies/notes')),
  ...(await import('../../tickets/copies/soldTwice')),
  ...(await import('../../tickets/copies/tellOrder')),
  ...(await import('../../tickets/sent/nextCourse')),
  ...(await import('../../mesh/MultiCaisseEventApplier')),
});

/** They need a window. */
const loadScreens = async () => ({
  ...(await import('../../payment/PaiementProvider')),
  ...(await import('../../sale/start/TicketProvider')),
  ...(await import('../../sale/table/TableKeeper')),
  ...(await import('../../ticket_panel/TicketPanel')),
  ...(await import('../AroundScreen')),
});
export type Screens = Awaited<ReturnType<typeof loadScreens>>;

export const ARTICLES = ['cafe', 'the', 'soupe'] as const;
/**
 * `forget` empties these tables. Articles, modes and taxes aren't among them, so a register can be
 * played again without a new `start`.
 */
const SOLD = [
  ...['Ticket', 'LigneTicket', 'SousArticle', 'PaiementTicket', 'SuiviTicket'],
  ...['SessionCaisse', 'FondDevise', 'PassageEspeces'],
] as const;

/** A real register, with modules of its own, whose kitchen's printer counts the dishes. */
export class PlayedRegister {
  /** How much of each dish was announced, by the name of its option. */
  readonly cooked = new Map<string, number>();

  /** Its guest looks for the money while others go on serving. */
  part: SeparationContext | null = null;

  /** Where somebody stands and presses buttons, and who pays there; only in days with people. */
  screen!: PlayedScreen;
  /**
   * `start` leaves this and `screen` unset; the `!` merely quiets the compiler, so whoever plays
   * with people must assign both first.
   */
  guests!: PlayedGuests;
  /** Who works on which table, once the registers tell each other. */
  tables: MultiCaisseLocks | null = null;

  /**
   * Filled by `backUp` and read by `restore`, which therefore needs an earlier `backUp`.
   */
  #backup: unknown;

  /**
   * Private because the modules must be awaited first, which a constructor can't do; `start` is
   * the way in.
   */
  private constructor(
    readonly code: number,
    readonly own: Awaited<ReturnType<typeof load>>,
    readonly close: () => Promise<void>,
    readonly screens: Screens | null,
  ) {}

  static async start(code: number, hasScreens = false): Promise<PlayedRegister> {
    const { register, modules: own } = await separateRegister(load);
    const played = new PlayedRegister(code, own, register.close, hasScreens ? await loadScreens() : null);
    own.writeSettings({ code_caisse: String(code), auto_print_ticket: 'false' });
    own.ticketStore.setForceProfile(true);
    own.addPrepStation('cuisine', { host: '127.0.0.1', port: 1 });
    own.addMode('cash', 'especes');
    own.addMode('card', 'carte');
    own.addMode('terminal', 'carte');
    const realm = own.RealmService.getRealm();
    // The seeding comes before the last line, which looks up a tax profile by its id. The family
    // `cuisine` must exist by then too, or the assignment throws.
    realm.write(() => {
      realm.createOrUpdate('ModePaiement', { id: 'terminal', tpeEnabled: true, tpeType: 'worldline_tim' });
      seedTaxes(realm, 'CH');
      seedProfils(realm, 'CH');
      realm.find('Famille', 'cuisine')!.profilTaxe = realm.find('ProfilTaxe', QL_DEFAULT_IDS.profilNormal);
    });
    for (const id of ARTICLES) own.addArticle(id, 4, 'fixe', 'cuisine');
    // The spies sit on this register's own module objects. Each resolves at once, so a sale or a
    // transfer goes on without a printer or a drawer.
    vi.spyOn(own.ProductionPrintService, 'printTableTransferNotice').mockResolvedValue();
    vi.spyOn(own.ProductionPrintService, 'printItemTransferNotice').mockResolvedValue();
    vi.spyOn(own.TicketFinalizationService, '_openDrawerForCashPayment').mockResolvedValue();
    vi.spyOn(own.slipOutbox, 'send').mockResolvedValue();
    // Counts what is announced for the first time: an entry with `noteBefore` changes an earlier
    // announcement and would be counted twice. Slips without `annonce` add nothing.
    vi.spyOn(own.slipOutbox, 'add').mockImplementation(async (slips) => {
      for (const { key, quantity, noteBefore } of slips.flatMap(({ contexte }) => contexte.annonce ?? []))
        if (noteBefore === undefined) {
          // A key ending in `_sous_cafe_1` gives `cafe`. A key of another form is counted under
          // the empty name.
          const [, name = ''] = /_sous_(.*)_1$/.exec(key) ?? [];
          played.cooked.set(name, (played.cooked.get(name) ?? 0) + quantity);
        }
      // Tells the caller that the slips were accepted, though nothing is kept for printing.
      return true;
    });
    return played;
  }

  shareTables(send: (frame: object) => boolean): void {
    const { MultiCaisseLocks, MultiCaisseSyncService } = this.own;
    // Made from this register's own class, with its code as device id, the same string that
    // `PlayedHouse.cut` passes to `dropLocksOf`. `send` answers whether the frame went out to at
    // least one linked register.
    this.tables = new MultiCaisseLocks({
      send,
      emit: (event, value) => MultiCaisseSyncService._emit(event, value as never),
      getDeviceId: () => String(this.code),
      getDeviceName: () => `Caisse ${this.code}`,
    });
    // The service must hold the same instance as `tables`; otherwise the screens would ask one set
    // of locks while frames from others change another.
    Object.assign(MultiCaisseSyncService, { locks: this.tables });
  }

  keepTables(): void {
    // The service gets a fresh instance that holds no earlier locks and whose frames reach nobody.
    // `tables` is cleared afterwards, since `shareTables` sets it; from then on the house skips
    // this register's locks.
    this.shareTables(() => false);
    this.tables = null;
  }

  hearOfTable(frame: MeshFrame): void {
    // Any type other than `TABLE_LOCK` counts as an unlock. While `tables` is null the frame is
    // dropped.
    if (frame.type === 'TABLE_LOCK') this.tables?.applyLock(frame);
    else this.tables?.applyUnlock(frame);
  }

  get realm() {
    return this.own.RealmService.getRealm();
  }
  get cart() {
    return this.own.ticketStore.getSnapshot();
  }
  get open() {
    return this.realm.all('Ticket').where({ termine: 0 }).toArray();
  }
  get sales() {
    return this.realm.all('Ticket').where({ termine: 1 }).toArray();
  }
  get bills() {
    // Cancelled bills are included. `billed` leaves them out by default, but the house passes this
    // list to count them as well.
    return [...this.open, ...this.sales];
  }

  backUp(): void {
    // The clone keeps later changes in the register from reaching into the backup.
    this.#backup = { data: structuredClone(this.own.BackupService.exportAllData(this.realm)) };
  }

  async restore(): Promise<void> {
    // Telling can send frames, so it comes before the rows are replaced. The cart and `part` are
    // dropped too, as they belong to the state that is about to go.
    this.own.tellWaiting();
    this.own.forgetSale();
    this.part = null;
    const result = await this.own.BackupService.restoreBackupFromData(this.#backup, { clearExisting: true });
    expect(result).toMatchObject({ success: true });
  }

  /** Everything that was ever sold here. A new cash session begins. */
  forget(): void {
    this.realm.write(() => {
      this.realm.deleteAll(...SOLD);
      // The id is the same each time. That works because the old session was deleted just above,
      // in the same write.
      const id = `session ${this.code}`;
      this.realm.create('SessionCaisse', {
        id,
        statut: 'ouverte',
        dateOuverture: new Date(),
      });
      // Ticket numbering starts afresh, while other settings stay. `toArray` takes the list before
      // rows are deleted from it.
      for (const row of this.realm.all('Configuration').toArray())
        if (row.cle.startsWith('ticket_sequence')) this.realm.delete(row);
    });
    // The house calls `forget` before it subscribes to `onTellOthers`, so what is told here
    // doesn't travel through it.
    this.own.tellWaiting();
    this.own.forgetSale();
    this.cooked.clear();
    this.part = null;
  }

  /** Which dish is due on which order. */
  due(): Set<string> {
    const memories = this.realm.all('SuiviTicket').toArray();
    const dishes = memories.flatMap(({ id }) =>
      (this.own.readNotes(this.realm, id).order?.portions ?? []).flatMap((portion) =>
        Array.from(
          { length: Math.ceil(this.own.leftOf(portion)) },
          (_, at) => `${id} ${portion.id} ${portion.quantity - at}`,
        ),
      ),
    );
    return new Set(dishes);
  }

  /** What was sold, and what money was taken for: orders or sales. */
  taken(): Set<string> {
    // The position keeps equal lines apart in the set: two single coffees on sale 12 give `12 0 1
    // cafe` and `12 1 1 cafe`.
    const sold = this.sales.flatMap(({ numero, lignes }) =>
      lignes.map(({ article, quantite }, at) => `${numero} ${at} ${quantite} ${article?.id}`),
    );
    const money = this.realm.all('PaiementTicket').toArray();
    // A payment reads `for 0` on an open order and `for 1` once sold, so closing the order
    // replaces its entry. `expectAgreement` looks for the ending ` for 0`.
    return new Set([...sold, ...money.map(({ id, ticket }) => `${id} for ${ticket?.termine}`)]);
  }

  /** How much of each dish is on bills. */
  billed(bills = this.bills.filter(({ annule }) => !annule)): Map<string, number> {
    const units = new Map<string, number>();
    for (const { quantite, sousArticles } of bills.flatMap(({ lignes }) => lignes)) {
      // The first option names the dish; lines without options are summed under the empty name.
      const name = sousArticles[0]?.libelle ?? '';
      units.set(name, (units.get(name) ?? 0) + quantite);
    }
    // Rounded after summing, not before: three thirds rounded to 0.333 each would make 0.999
    // instead of 1.
    return new Map([...units].map(([name, quantity]) => [name, roundToStep(quantity, 0.001)]));
  }

  /** All that registers have to agree on. */
  holds() {
    // Whatever may differ between registers that agree is levelled out: bills, lines, payments and
    // printed quantities are sorted, amounts are rounded, and a missing `annule` equals false.
    // Lines are compared without their ids, payments with theirs.
    return [...this.open, ...this.sales]
      .map(({ id, numero, table, commentaire, annule, totalTTC, quantitesImprimees, lignes, paiements }) => ({
        ...{ id, numero, table, commentaire, annule: Boolean(annule), totalTTC },
        quantitesImprimees: Object.entries(JSON.parse(quantitesImprimees ?? '{}')).sort(),
        lignes: lignes
          .map(({ quantite, article, commentaire: note, prixTotal, remise }) =>
            [roundToStep(quantite, 0.001), article?.id, note, prixTotal, roundToStep(remise ?? 0, 0.01)].join(
              ' ',
            ),
          )
          .sort(),
        paiements: paiements.map((each) => [each.id, each.montant, each.modePaiementId].join(' ')).sort(),
      }))
      .sort((a, b) => (a.id < b.id ? -1 : 1));
  }
}
