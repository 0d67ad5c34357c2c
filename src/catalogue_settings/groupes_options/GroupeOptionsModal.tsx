/*
 * Draws the editor of an option group and routes its work along two ways, chosen by whether the
 * group has an id. Typed fields stay in local state until save, which merges them with what is
 * stored at that moment, validates the result and then creates or updates. Option changes go
 * straight to the service for a stored group, but only into a local list of ids for a new one.
 * That list is handed over in the same call that creates the group.
 */
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { GroupeOptionsService } from '../../catalogue/GroupeOptionsService';
import { type GroupeChoice, groupesOptions } from '../../catalogue/groupesOptions';
import { overStored } from '../../data/overStored';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { ConfirmationDialog } from '../../ui/ConfirmationDialog';
import { RightTo } from '../../ui/RightTo';
import { RecordDialog } from '../../ui/settings/RecordDialog';
import { useCatalogGuard } from '../../ui/settings/useCatalogGuard';
import { Tabs } from '../../ui/Tabs';
import { spacing } from '../../ui/theme/spacing';
import { useChange } from '../../ui/useChange';
import { useWindow } from '../../ui/useWindow';
import { isCompactHeightWindow } from '../../ui/window/isCompactHeightWindow';
import { AddExistingArticleModal } from './AddExistingArticleModal';
import { GroupeOptionsGeneralSection } from './GroupeOptionsGeneralSection';
import { GroupeOptionsOptionsSection } from './GroupeOptionsOptionsSection';
import { type GroupeForm, openGroupeForm, toGroupe, validateGroupeForm } from './groupeForm';
import { NouvelleOptionModal } from './NouvelleOptionModal';
import { type Option, optionsOf } from './options';

/**
 * Taken off the service, so they are called without it as their this.
 */
const { createGroupeOptions, updateGroupeOptions, deleteGroupeOptions } = GroupeOptionsService;

/**
 * toGroupe reads these four together: choixMin counts only with selectionRequise, and aucunMaximum
 * overrides choixMax. They go to overStored as one set.
 */
const CHOICES = ['choixMin', 'choixMax', 'selectionRequise', 'aucunMaximum'] as const;
/**
 * One set for the same reason: prixForce is stored only while forcerPrix is on.
 */
const PRICE = ['forcerPrix', 'prixForce'] as const;

/** From this width on the options stand beside the rules. */
const ROOM_FOR_BOTH = 720;

type Props = {
  /** The group as it was when it was opened; null for a new one. */
  editingGroupe: GroupeChoice | null;
  onClose: () => void;
};

/**
 * What is open on top of the form, at most one thing at a time. An option is named by its id, null
 * for a new one, as its dialog reads the record itself. A removal carries the option, whose fields
 * fill the question.
 */
type Opened =
  | { readonly about: 'option'; readonly id: string | null }
  | { readonly about: 'existing' }
  | { readonly about: 'removal'; readonly option: Option };

/**
 * Creates an option group, or changes one. The options of a stored group change at once, whether or not its form is
 * saved later; those of a new one are put into it when it is created.
 */
export function GroupeOptionsModal({ editingGroupe, onClose }: Props) {
  const { t } = useTranslation();
  const { width, height } = useWindow();
  const { guardWrite } = useCatalogGuard();
  const { change: write } = useChange();
  const groupeId = editingGroupe?.id ?? null;
  // Read once and never set again, so save can tell what was typed from what was there at opening.
  const [openedForm] = useState(() => openGroupeForm(editingGroupe));
  const [form, setForm] = useState(openedForm);
  // Ids of the options chosen for a new group, in the order of their choice. With a stored group
  // optionsOf ignores them.
  const [waiting, setWaiting] = useState<readonly string[]>([]);
  const [tab, setTab] = useState<'general' | 'options'>('general');
  const [opened, setOpened] = useState<Opened | null>(null);
  // optionsOf builds a new remembered query at each call. The memo keeps the same one until the
  // group or the waiting ids change, instead of giving useRemembered another at every render.
  const options = useRemembered(useMemo(() => optionsOf(groupeId, waiting), [groupeId, waiting]));
  const change = (changes: Partial<GroupeForm>) => setForm((current) => ({ ...current, ...changes }));
  const close = () => setOpened(null);
  // As a const over a const it also lets TypeScript treat groupeId as a string wherever isNew is
  // false.
  const isNew = groupeId === null;

  // Gives the translated mistake, or null when the group is stored. A failed write is thrown on to
  // RecordDialog, which has its own text for it.
  async function save(): Promise<string | null> {
    // Read again at save, since the record may have changed while the form was open. A new group
    // finds none, so nothing stored is passed to the merge.
    const stored = groupesOptions().find(({ id }) => id === groupeId);
    const now = overStored(form, openedForm, stored && openGroupeForm(stored), CHOICES, PRICE);
    // The merged form is checked, not the typed one, because the merged one is what gets stored.
    const mistake = validateGroupeForm(now);
    if (mistake) {
      // The rejected fields are edited in the general section, which a narrow window may be hiding
      // behind the other tab.
      setTab('general');
      return t(mistake);
    }
    // One call makes the group with its options. If it throws, the waiting ids are still here and
    // the next attempt uses them again.
    if (isNew) await createGroupeOptions(toGroupe(now), waiting);
    else await updateGroupeOptions(groupeId, toGroupe(now));
    return null;
  }

  // Tells whether the articles were added. For a new group nothing is written, so neither the
  // guard nor the write is needed.
  async function add(ids: readonly string[]): Promise<boolean> {
    if (isNew) {
      // The Set drops ids that wait already and keeps the first position: a, b with b, c added
      // gives a, b, c.
      setWaiting((current) => [...new Set([...current, ...ids])]);
      return true;
    }
    // Stays false unless onDone runs, so a write that didn't happen isn't reported as done.
    let isAdded = false;
    const link = async () => {
      // One link after the other; the first that throws ends the loop before the remaining ids.
      for (const id of ids) await GroupeOptionsService.lierSousArticleAuGroupe(id, groupeId);
    };
    await guardWrite(() =>
      write(link, {
        onDone: () => {
          isAdded = true;
        },
        failure: t('ticket.components.groupeOptionsModal.errors.addArticle'),
        log: "Erreur lors de l'ajout:",
      }),
    );
    return isAdded;
  }

  function remove({ id }: Option): void {
    if (isNew) setWaiting((current) => current.filter((other) => other !== id));
    else {
      // Cuts only the link to the group; the article stays in the catalogue.
      const unlink = () => GroupeOptionsService.delierSousArticleDuGroupe(id, groupeId);
      const failure = t('ticket.components.groupeOptionsModal.errors.deleteOption');
      guardWrite(() => void write(unlink, { failure, log: 'Erreur lors de la suppression:' }));
    }
  }

  // Both sections are built once and placed in either layout. What is typed lives in this
  // component, so changing the tab or the window's size doesn't lose it.
  const general = <GroupeOptionsGeneralSection form={form} change={change} />;
  const list = (
    <GroupeOptionsOptionsSection
      forcerPrix={form.forcerPrix}
      prixForce={form.prixForce}
      sousArticles={options}
      onEditSousArticle={({ id }) => guardWrite(() => setOpened({ about: 'option', id }), 'change')}
      onDeleteSousArticle={(option) => setOpened({ about: 'removal', option })}
      onCreateSousArticle={() => guardWrite(() => setOpened({ about: 'option', id: null }), 'create')}
      onAddExistingArticle={() => guardWrite(() => setOpened({ about: 'existing' }))}
    />
  );
  // A window 719 wide gets tabs, one 720 wide gets columns unless its height counts as compact.
  // The dialogs for options are drawn inside the RecordDialog, so the group's form stays mounted
  // underneath.
  return (
    <RecordDialog
      title={t(`ticket.components.groupeOptionsModal.${isNew ? 'titleNew' : 'titleEdit'}`)}
      width={1200}
      texts={{
        save: t(isNew ? 'common.create' : 'common.edit'),
        failed: t('settings.groupesOptions.errors.saveFailed'),
      }}
      save={save}
      onClose={onClose}
      deletion={
        isNew
          ? undefined
          : {
              label: t('common.delete'),
              question: {
                title: t('settings.groupesOptions.delete.title'),
                message: t('ticket.components.groupeOptionsModal.deleteOptionMessage', {
                  libelle: editingGroupe!.libelle,
                }),
                icon: 'trash-outline',
                confirmText: t('common.delete'),
              },
              // Offered for a stored group only, so there is an id to delete by.
              run: () => deleteGroupeOptions(groupeId),
              failed: t('settings.groupesOptions.errors.deleteFailed'),
            }
      }
    >
      {isCompactHeightWindow(width, height) || width < ROOM_FOR_BOTH ? (
        <>
          <Tabs
            value={tab}
            onChange={setTab}
            tabs={[
              { value: 'general', label: t('ticket.components.groupeOptionsModal.tabGeneral') },
              { value: 'options', label: t('ticket.components.groupeOptionsModal.tabOptions') },
            ]}
          />
          {tab === 'general' ? general : list}
        </>
      ) : (
        <View style={styles.columns}>
          <View style={styles.general}>{general}</View>
          <View style={styles.options}>{list}</View>
        </View>
      )}
      {opened?.about === 'option' ? (
        <RightTo act={opened.id === null ? 'create' : 'change'}>
          <NouvelleOptionModal
            editingOption={opened.id}
            groupeId={groupeId}
            onCreated={(id) => setWaiting((current) => [...current, id])}
            onClose={close}
          />
        </RightTo>
      ) : null}
      {opened?.about === 'existing' ? (
        <AddExistingArticleModal existingIds={options.map(({ id }) => id)} onAdd={add} onClose={close} />
      ) : null}
      {opened?.about === 'removal' ? (
        <ConfirmationDialog
          visible
          icon="trash-outline"
          title={t('ticket.components.groupeOptionsModal.deleteOptionTitle')}
          message={t('ticket.components.groupeOptionsModal.deleteOptionMessage', opened.option)}
          confirmText={t('common.delete')}
          confirmButtonStyle="destructive"
          onConfirm={() => remove(opened.option)}
          onClose={close}
        />
      ) : null}
    </RecordDialog>
  );
}

/**
 * The columns share the width left by the gap 3 to 2, so 1000 becomes 600 and 400. With minWidth 0
 * wide content can't push a column beyond its share.
 */
const styles = StyleSheet.create({
  columns: { flexDirection: 'row', gap: spacing.lg },
  general: { flex: 3, minWidth: 0 },
  options: { flex: 2, minWidth: 0 },
});
