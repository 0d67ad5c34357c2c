import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { CashierPreloadService } from '../data/preload/CashierPreloadService';
import { RealmService } from '../data/RealmService';
import { remembered } from '../data/remembered';
import { useRemembered } from '../data/useRemembered';
import { TicketPanel } from '../ticket_panel/TicketPanel';
import type { ValeurPartagee } from '../ui/createValeurPartagee';
import { useValeurPartagee } from '../ui/useValeurPartagee';
import { useWindow } from '../ui/useWindow';
import { BarcodeUnknownDialog } from './barcode/BarcodeUnknownDialog';
import { useScanner } from './barcode/useScanner';
import { CenterArea } from './catalogue/CenterArea';
import { CatalogEditModeProvider } from './catalogue/edit/CatalogEditModeProvider';
import { useEcranSelectionne } from './catalogue/useEcranSelectionne';
import { useEcrans } from './catalogue/useEcrans';
import { EarlyRail } from './EarlyRail';
import { useArticleEntry } from './entry/useArticleEntry';
import { useActionRailConfig } from './rail/useActionRailConfig';

type Props = {
  onNavigateToSettings: () => void;
  /** Logs the operator out, after a question when the cart isn't empty. */
  onNavigateToLogin: () => void;
  /** Logs the operator out without a question. */
  onAutoLogout: () => void;
  railOpen: boolean;
  /** Whether the sale is what the operator sees; for the few that ask, so that a change of tab doesn't draw it. */
  actif: ValeurPartagee<boolean>;
  /** Rises whenever the operator comes here straight from the settings. */
  retourParametres: number;
};

/** The articles, and the cart beside them. */
export function CashierScreen({ railOpen, actif }: Props) {
  const { isWide } = useWindow();
  const { active, side, shortcuts } = useActionRailConfig();
  return (
    <CatalogEditModeProvider>
      <View
        style={[
          styles.screen,
          { flexDirection: isWide ? (side === 'left' ? 'row-reverse' : 'row') : 'column' },
        ]}
      >
        <Catalogue />
        <Scanner actif={actif} />
        <View style={styles.ticket}>
          <TicketPanel ticketPosition={isWide ? side : 'mobile'} />
        </View>
        {isWide && active && railOpen ? <EarlyRail shortcuts={shortcuts} /> : null}
      </View>
    </CatalogEditModeProvider>
  );
}

const gridSettings = remembered(
  ['Configuration'],
  () => CashierPreloadService.loadSettings(RealmService.getReadable()).gridSettings,
);

const Catalogue = memo(function Catalogue() {
  const { columns, rows } = useRemembered(gridSettings);
  const selected = useEcranSelectionne(useEcrans());
  const { handleArticleSelect, priceDialog } = useArticleEntry();
  return (
    <View style={styles.catalogue}>
      <CenterArea
        ecranSelectionne={selected}
        onCategorySelect={selected.set}
        onArticleSelect={handleArticleSelect}
        gridColumns={columns}
        gridRows={rows}
      />
      {priceDialog}
    </View>
  );
});

function Scanner({ actif }: { actif: ValeurPartagee<boolean> }) {
  const unknownCode = useScanner(useValeurPartagee(actif));
  return <BarcodeUnknownDialog {...unknownCode} onClose={unknownCode.hide} />;
}

const styles = StyleSheet.create({
  screen: { flex: 1, minHeight: 0 },
  catalogue: { flex: 6, minWidth: 0 },
  ticket: { flex: 4, minWidth: 0 },
});
