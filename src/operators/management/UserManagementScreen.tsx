/*
 * Lists the operators, narrows them by the search and opens OperatorDialog for one of them or for
 * a new one. The state holds only the id being edited; the operator is looked up in the remembered
 * list at each render, so a change made elsewhere reaches an open dialog and a deletion closes it.
 * Refreshing makes the page forget that list. The readers are asked at mounting, and their answers
 * decide which markers the dialog offers.
 */
import { useEffect, useState } from 'react';
import { useRemembered } from '../../data/useRemembered';
import { labelled } from '../../i18n/labelled';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { matchesSearch } from '../../ui/settings/matchesSearch';
import { SettingsListPage } from '../../ui/settings/SettingsListPage';
import { SettingsListRow } from '../../ui/settings/SettingsListRow';
import type { SubPageProps } from '../../ui/settings/SubPageProps';
import { useCatalogGuard } from '../../ui/settings/useCatalogGuard';
import { useMessageDialog } from '../../ui/useMessageDialog';
import type { Operator } from '../Operator';
import { operatorName } from '../operatorName';
import { DallasBadgeService } from '../readers/DallasBadgeService';
import { NfcService } from '../readers/NfcService';
import { ColorDot } from './ColorDot';
import { ManagementHeader } from './ManagementHeader';
import type { markerKinds } from './markerKinds';
import { OperatorDialog } from './OperatorDialog';
import { operatorLists } from './operatorLists';

/** Everybody who works or has worked at the register. Who leaves is made inactive, never deleted. */
export function UserManagementScreen(subPage: SubPageProps) {
  const { t } = useTranslation();
  // Guards adding only. An existing operator can be opened under the catalogue lock, since cards
  // and badges may still be changed there.
  const { guardWrite } = useCatalogGuard();
  const messages = useMessageDialog();
  const markers = useMarkersReadable();
  const operators = useRemembered(operatorLists.operators);
  const groupes = useRemembered(operatorLists.groupes);
  const [search, setSearch] = useState('');
  // Null shows no dialog, 'new' an empty one, and anything else is the id of the operator to edit.
  const [editedId, setEditedId] = useState<string | 'new' | null>(null);

  // Parts that do not apply are falsy and drop out: a cashier with a PIN but no card or badge
  // reads "Caissier · PIN défini". A group that is missing is named as unknown.
  function subtitleOf({ groupe, hasPin, nfcCardId, dallasBadgeId }: Operator): string {
    return [
      groupe?.nom ?? t('users.chips.unknownGroup'),
      t(hasPin ? 'users.chips.pinDefined' : 'users.chips.noPin'),
      nfcCardId && t('users.chips.nfc'),
      dallasBadgeId && t('users.chips.dallasBadge'),
    ]
      .filter(Boolean)
      .join(' · ');
  }

  // Null for 'new' as well as for an id that is gone. That is why the dialog below tests for 'new'
  // separately: a deleted operator must not turn into a form for creating one.
  const edited = operators.find(({ id }) => id === editedId) ?? null;
  return (
    <>
      <SettingsListPage
        header={<ManagementHeader {...subPage} title={t('users.title')} subtitle={t('users.subtitle')} />}
        search={search}
        onSearch={setSearch}
        searchPlaceholder={t('users.searchPlaceholder')}
        actions={
          <Button icon="add" title={t('common.add')} onPress={() => guardWrite(() => setEditedId('new'))} />
        }
        empty={{
          icon: 'people-outline',
          title: t(search ? 'users.empty.notFound' : 'users.empty.noUsers'),
        }}
        onRefresh={operatorLists.operators.forget}
      >
        {operators
          .filter((operator) => matchesSearch(search, operatorName(operator)))
          .map((operator) => (
            <SettingsListRow
              key={operator.id}
              title={operatorName(operator)}
              subtitle={subtitleOf(operator)}
              leading={<ColorDot size={10} color={operator.groupe?.couleur ?? '#666666'} />}
              isInactive={!operator.actif}
              inactiveLabel={t('common.inactive')}
              accessibilityLabel={labelled(t('users.accessibility.edit'), operatorName(operator))}
              onPress={() => setEditedId(operator.id)}
            />
          ))}
      </SettingsListPage>
      {edited || editedId === 'new' ? (
        <OperatorDialog
          operator={edited}
          groupes={groupes}
          markers={markers}
          messages={messages}
          onClose={() => setEditedId(null)}
        />
      ) : null}
      {messages.messageDialog}
    </>
  );
}

type Kind = keyof typeof markerKinds;

/** What the register has a reader for. Asking also arms the badge reader as its settings now say. */
function useMarkersReadable(): readonly Kind[] {
  // Both start as false, so a marker is offered only after its reader has answered.
  const [card, setCard] = useState(false);
  const [badge, setBadge] = useState(false);
  // The two questions run independently, so a slow reader does not hold back the other. The empty
  // list means they are asked again only when the page is mounted anew.
  useEffect(() => {
    void NfcService.isAvailable().then(setCard);
    void DallasBadgeService.init().then(setBadge);
  }, []);
  // The card comes before the badge, whichever reader answers first.
  return [...(card ? ['card' as const] : []), ...(badge ? ['badge' as const] : [])];
}
