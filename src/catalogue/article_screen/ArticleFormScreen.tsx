/*
 * Creates or changes one article from a short form, either filling the screen or in a modal. The
 * fields live in local state as text and ids; on saving they become a record through
 * ArticleService, and the description is written to a key-value store under the article's id. The
 * record therefore has to be stored first. A success message follows, and the form is left once
 * that is confirmed.
 */
import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { answerOr } from '../../data/answerOr';
import { getDeviseActive } from '../../data/money/getDeviseActive';
import { readAmount } from '../../data/money/readAmount';
import { RealmService } from '../../data/RealmService';
import type { Article } from '../../data/records';
import { remembered } from '../../data/remembered';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { AnswerButtons } from '../../ui/dialog_parts/AnswerButtons';
import { CustomModal } from '../../ui/modals/CustomModal';
import { Select } from '../../ui/Select';
import { Switch } from '../../ui/Switch';
import { SettingsScreenHeader } from '../../ui/settings/SettingsScreenHeader';
import { Text } from '../../ui/Text';
import { TextField } from '../../ui/TextField';
import { spacing } from '../../ui/theme/spacing';
import { useChange } from '../../ui/useChange';
import { useMessageDialog } from '../../ui/useMessageDialog';
import { ArticleService } from '../ArticleService';
import { familles } from '../familles';
import { articleDescriptions } from './articleDescriptions';

type Props = {
  /** A new one without it. */
  article?: Article;
  onNavigateBack: () => void;
  /**
   * Called once the success message is confirmed, just before onNavigateBack.
   */
  onSave?: () => void;
  /** In a frame over the screen instead of filling it. */
  isModal?: boolean;
  /**
   * Counts with isModal alone; the full screen ignores it.
   */
  visible?: boolean;
};

/**
 * Copies id and libelle out of the records into plain objects, in the same shape that familles
 * gives, so useChoices can serve both lists.
 */
const sousFamilles = remembered(['SousFamille'], (realm) =>
  Array.from(realm.all('SousFamille').sortBy('libelle'), ({ id, libelle }) => ({ id, libelle })),
);

/** A plain form for one article on a screen of its own. */
export function ArticleFormScreen({ isModal = false, visible = true, ...props }: Props) {
  // Follows the article that was passed in and not the id held in the form, so a new article keeps
  // this title even when a failed first save has already stored its record.
  const title = props.article ? "Modifier l'article" : 'Nouvel article';
  const form = <ArticleFields {...props} />;
  if (isModal) {
    return (
      <CustomModal visible={visible} title={title} onClose={props.onNavigateBack}>
        {form}
      </CustomModal>
    );
  }
  return (
    <View style={styles.screen}>
      <SettingsScreenHeader title={title} showBackButton onBack={props.onNavigateBack} />
      <ScrollView contentContainerStyle={styles.content}>{form}</ScrollView>
    </View>
  );
}

/**
 * The price stays as typed until it is saved, so a half-written "15," isn't rewritten under the
 * user's fingers. An empty id stands for no choice.
 */
type Form = {
  readonly libelle: string;
  readonly prix: string;
  /** Unknown until it has been read or typed: then it isn't written either. */
  readonly description: string | null;
  readonly actif: boolean;
  readonly idFamille: string;
  readonly idSousFamille: string;
};

/**
 * The fields and the id are taken from article at the first render; showing another article needs
 * a new mount, such as by another key.
 */
function ArticleFields({ article, onNavigateBack, onSave }: Omit<Props, 'isModal' | 'visible'>) {
  const { t } = useTranslation();
  const { showMessage, showError, messageDialog } = useMessageDialog();
  const { change: store, isRunning } = useChange({ showError });
  // Kept apart from article because a new one gets its id during save. From then on the form
  // updates that record.
  const [id, setId] = useState(article?.id ?? null);
  // An existing article starts with a null description, since its text has yet to be read. A new
  // one has nothing to read and starts with an empty text.
  const [form, setForm] = useState<Form>(() => ({
    libelle: article?.libelle ?? '',
    prix: article?.prix ? String(article.prix) : '',
    description: article ? null : '',
    actif: article?.actif ?? true,
    idFamille: article?.famille?.id ?? '',
    idSousFamille: article?.sousFamille?.id ?? '',
  }));
  // Merges into the current state and not into that of the render, so a description that arrives
  // while another field is being typed in isn't lost.
  const change = (changes: Partial<Form>) => setForm((current) => ({ ...current, ...changes }));

  // The read may end after the user has begun to type, so a description that is already there
  // wins, even an empty one. A null answer leaves it unknown, and save then passes it by. The
  // effect also runs once a new article has got its id, where what was typed stays for the same
  // reason.
  useEffect(() => {
    if (id === null) return;
    const read = answerOr(null, 'Description illisible:', () => articleDescriptions.read(id));
    void read.then((stored) =>
      setForm((current) => ({ ...current, description: current.description ?? stored })),
    );
  }, [id]);

  // Stores the record and then the description, which needs the record's id for its key. If the
  // second step fails, the record stays.
  async function save(): Promise<void> {
    const realm = RealmService.getReadable();
    const fields = {
      libelle: form.libelle.trim(),
      prix: form.prix,
      actif: form.actif,
      famille: realm.find('Famille', form.idFamille),
      sousFamille: realm.find('SousFamille', form.idSousFamille),
    };
    // This form has no field for the kind of price, so the stored one is looked up at the moment
    // of saving and handed back with the update. A change made elsewhere since the form was opened
    // is thus kept. For a new article it stays undefined and isn't used.
    const { prixType } = (id && ArticleService.getArticleById(id)) || {};
    const saved = await (id === null
      ? ArticleService.createArticle(fields)
      : ArticleService.updateArticle(id, { ...fields, prixType }));
    // Should the description fail, the next try changes this article and makes no second one.
    setId(saved.id);
    // Null means never read nor typed, and writing then could wipe a text that nobody has seen. A
    // text of nothing but spaces trims to an empty one, for which the key is removed.
    if (form.description !== null) await articleDescriptions.write(saved.id, form.description.trim());
  }

  // Checks first and stores second: a mistake is shown and leaves the fields as they are for
  // another try.
  function submit(): void {
    const mistake = mistakeIn(form);
    if (mistake) {
      showError(mistake);
      return;
    }
    // After a first try that stored the record but not its description, id is set, so the next one
    // reports a change and not a creation.
    const isNew = id === null;
    const leave = () => {
      onSave?.();
      onNavigateBack();
    };
    void store(save, {
      failure: "Impossible de sauvegarder l'article",
      log: 'Erreur lors de la sauvegarde:',
      // The form stays up behind the message, and leaving waits for its button.
      onDone: () =>
        showMessage({
          title: t('common.success'),
          message: isNew ? 'Article créé avec succès' : 'Article modifié avec succès',
          icon: 'checkmark-circle-outline',
          confirmText: t('common.ok'),
          showCancel: false,
          onConfirm: leave,
        }),
    });
  }

  return (
    <View style={styles.fields}>
      <TextField
        label="Nom de l'article *"
        placeholder="Ex: Pizza Margherita"
        spellCheck={false}
        value={form.libelle}
        onChangeText={(libelle) => change({ libelle })}
      />
      <TextField
        label={t('articles.priceLabel', { devise: getDeviseActive().symbole })}
        placeholder="Ex: 15.50"
        inputMode="decimal"
        value={form.prix}
        onChangeText={(prix) => change({ prix })}
      />
      <TextField
        label="Description"
        placeholder="Description de l'article (optionnel)"
        multiline
        value={form.description ?? ''}
        onChangeText={(description) => change({ description })}
      />
      <Select
        label="Famille"
        placeholder="Sélectionner une famille"
        options={useChoices(familles)}
        value={form.idFamille}
        onChange={(idFamille) => change({ idFamille })}
      />
      <Select
        label="Sous-famille"
        placeholder="Sélectionner une sous-famille"
        options={useChoices(sousFamilles)}
        value={form.idSousFamille}
        onChange={(idSousFamille) => change({ idSousFamille })}
      />
      <View style={styles.active}>
        <Text variant="row">Article actif</Text>
        <Switch label="Article actif" value={form.actif} onValueChange={(actif) => change({ actif })} />
      </View>
      <View style={styles.buttons}>
        <AnswerButtons
          cancel={t('common.cancel')}
          onCancel={onNavigateBack}
          confirm={t(article ? 'common.edit' : 'common.create')}
          onConfirm={submit}
          running={isRunning}
        />
      </View>
      {messageDialog}
    </View>
  );
}

/**
 * Gives the first mistake, the name before the price. Text that can't be read as an amount gives
 * NaN, and NaN >= 0 is false, so it gets the same message as -1. An amount of 0 passes.
 */
function mistakeIn({ libelle, prix }: Form): string | null {
  if (!libelle.trim()) return "Le nom de l'article est obligatoire";
  return readAmount(prix) >= 0 ? null : 'Le prix doit être un nombre positif';
}

/**
 * A hook despite being called inside the JSX: both calls must run at every render, so neither
 * select may move behind a condition.
 */
const useChoices = (question: typeof familles) =>
  useRemembered(question).map(({ id, libelle }) => ({ value: id, label: libelle }));

const styles = StyleSheet.create({
  screen: { flex: 1 },
  content: { padding: spacing.md },
  fields: { gap: spacing.md },
  active: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', minHeight: 48 },
  buttons: { flexDirection: 'row', gap: spacing.snug },
});
