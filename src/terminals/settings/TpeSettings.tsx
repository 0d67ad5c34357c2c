/*
 * Draws the settings page of the payment terminal: a model picker on top and, beneath it, the one
 * block that belongs to the chosen model. The page keeps no state of its own. What it shows comes
 * from the form in useTpeSettings, and each edit goes back there as text, so the next render shows
 * what was typed. Typing alone stores nothing; the save and test actions of the block's TestCard
 * take the form from there, while picking a model is stored at once.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Card } from '../../ui/Card';
import { Icon } from '../../ui/Icon';
import { Notice } from '../../ui/Notice';
import { SwitchRow } from '../../ui/SwitchRow';
import { SettingsScreenHeader } from '../../ui/settings/SettingsScreenHeader';
import type { SubPageProps } from '../../ui/settings/SubPageProps';
import { Text } from '../../ui/Text';
import { TextField } from '../../ui/TextField';
import { TitledCard } from '../../ui/TitledCard';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { isTpeModel, type TpeModel } from '../TERMINAL_MODELS';
import { BROADCAST_HINT, FIXED_IP_HINT, MODELS, MODES, YAVIN_HINT } from './choices';
import { TestCard } from './TestCard';
import { TimConnectionModeSelect } from './TimConnectionModeSelect';
import { TpeModelSelect } from './TpeModelSelect';
import { filledIn, type TpeSetting } from './tpeForm';
import { useTpeSettings } from './useTpeSettings';

/** Chooses the payment terminal that the register drives, and how it is reached. */
export function TpeSettings({ onNavigateBack, breadcrumb }: SubPageProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { form, change, chooseModel, save, testDriver, ping, isTesting, result } = useTpeSettings();

  // The last argument settles both keyboard and length. Left out, it gives the default keyboard,
  // as for the Yavin host; 'any' gives the numeric one without a limit, as for IP addresses; a
  // number gives the numeric one and that many characters, so 5 leaves room for the highest TCP
  // port, 65535.
  const field = (cle: TpeSetting, label: string, placeholder: string, numericLength?: number | 'any') => (
    <TextField
      key={cle}
      label={label}
      placeholder={placeholder}
      value={form[cle]}
      onChangeText={(text) => change(cle, text)}
      spellCheck={false}
      autoCapitalize="none"
      keyboardType={numericLength === undefined ? 'default' : 'numeric'}
      maxLength={typeof numericLength === 'number' ? numericLength : undefined}
    />
  );
  // The form holds text only, so a switch is on for exactly 'true', and String(isOn) writes 'true'
  // or 'false' back. readTpeForm brings the stored values into the same two words.
  const allowance = (cle: 'tim_tip_allowed' | 'tim_dcc_allowed', text: 'tipAllowed' | 'dccAllowed') => (
    <SwitchRow
      label={t(`settings.tpeSettings.${text}`)}
      description={t(`settings.tpeSettings.${text}Desc`)}
      value={form[cle] === 'true'}
      onValueChange={(isOn) => change(cle, String(isOn))}
    />
  );
  // Shared by the blocks that have a TestCard; each adds its own onTest.
  const actions = { onSave: save, isTesting, result };

  // The mode decides which fields appear: the terminal id for 'broadcast', address and port for
  // 'fixedIp'. These are the same fields that settingsToSave insists on, apart from the port,
  // which has a usual value. A hidden field keeps its text in the form and is saved with the
  // others, so switching the mode back and forth loses nothing.
  function renderWorldlineTimConfig() {
    const mode = form.tim_connection_mode;
    return (
      <>
        <TitledCard title={t('settings.tpeSettings.connectionSection')}>
          <TimConnectionModeSelect
            modes={MODES}
            value={mode}
            onValueChange={(id) => change('tim_connection_mode', id)}
          />
        </TitledCard>
        <TitledCard title={t('settings.tpeSettings.connectionParamsSection')}>
          {mode === 'broadcast'
            ? field('tim_terminal_id', t('settings.tpeSettings.terminalId'), 'Ex: 12345678', 8)
            : null}
          {mode === 'fixedIp' ? (
            <>
              {field('tim_ip_address', t('settings.tpeSettings.ipAddress'), 'Ex: 192.168.1.222', 'any')}
              {field('tim_port', t('settings.tpeSettings.tcpPort'), '7784', 5)}
            </>
          ) : null}
          {allowance('tim_tip_allowed', 'tipAllowed')}
          {allowance('tim_dcc_allowed', 'dccAllowed')}
        </TitledCard>
        <Notice text={mode === 'broadcast' ? BROADCAST_HINT : FIXED_IP_HINT} />
        <TestCard {...actions} onTest={testDriver} />
      </>
    );
  }

  // The notice names the ports through filledIn, so an emptied field shows the usual port rather
  // than a gap, and typing 4200 changes the sentence at once. The workstation id has its own
  // TextField because field() ties a length limit to the numeric keyboard, and this one needs 20
  // characters with letters.
  function renderNexiOpiConfig() {
    const ports = [filledIn(form, 'nexi_port'), filledIn(form, 'nexi_port_channel1')];
    return (
      <>
        <TitledCard
          title={t('settings.tpeSettings.nexiSection')}
          description={t('settings.tpeSettings.nexiDesc')}
        >
          {field('nexi_ip_address', t('settings.tpeSettings.nexiIpAddress'), 'Ex: 192.168.1.100', 'any')}
          {field('nexi_port', t('settings.tpeSettings.nexiPortChannel0'), '4100', 5)}
          {field('nexi_port_channel1', t('settings.tpeSettings.nexiPortChannel1'), '4102', 5)}
          <TextField
            label={t('settings.tpeSettings.nexiWorkstationId')}
            placeholder="POS1"
            value={form.nexi_workstation_id}
            onChangeText={(text) => change('nexi_workstation_id', text)}
            spellCheck={false}
            maxLength={20}
          />
        </TitledCard>
        <Notice
          text={`Le protocole O.P.I utilise deux canaux TCP. Channel 0 (port ${ports[0]}) pour les requêtes de paiement. Channel 1 (port ${ports[1]}) pour les messages du terminal (affichage, impression).`}
        />
        <TestCard {...actions} onTest={testDriver} />
      </>
    );
  }

  // Here the test is a ping of the host, not the driver test that the other two blocks run.
  function renderYavinLocalConfig() {
    return (
      <>
        <TitledCard
          title={t('settings.tpeSettings.yavinSection')}
          description={t('settings.tpeSettings.yavinDesc')}
        >
          {field('yavin_local_host', t('settings.tpeSettings.yavinHostLabel'), 'ex. 192.168.1.42')}
        </TitledCard>
        <Notice text={YAVIN_HINT} />
        <TestCard {...actions} onTest={ping} isPing />
      </>
    );
  }

  // Stands in for a block when the form's model isn't one of the known ones. It has no TestCard,
  // so nothing can be saved or tested from it, but the picker above stays and leads out of it.
  function renderModelNotImplemented() {
    return (
      <Card style={styles.notImplemented}>
        <Icon name="construct-outline" size={40} color={colors.textTertiary} />
        <Text style={styles.centred}>{t('settings.tpeSettings.notImplemented')}</Text>
      </Card>
    );
  }

  // The Record type makes the compiler ask for a block as soon as TpeModel gains a member. The
  // blocks are called as plain functions and not mounted as components, so they mustn't use hooks:
  // the order of hooks would change with the model.
  const blocks: Readonly<Record<TpeModel, () => React.ReactNode>> = {
    worldline_tim: renderWorldlineTimConfig,
    nexi_opi: renderNexiOpiConfig,
    yavin_local: renderYavinLocalConfig,
  };
  // form.tpe_model is plain text, so it has to pass isTpeModel before it may serve as a key.
  const block = isTpeModel(form.tpe_model) ? blocks[form.tpe_model] : renderModelNotImplemented;
  return (
    <View style={[styles.page, { backgroundColor: colors.background }]}>
      <SettingsScreenHeader
        title={t('settings.tpeSettings.title')}
        subtitle={t('settings.tpeSettings.subtitle')}
        breadcrumb={breadcrumb}
        showBackButton={onNavigateBack !== undefined}
        onBack={onNavigateBack}
      />
      <ScrollView contentContainerStyle={styles.body}>
        <TitledCard
          title={t('settings.tpeSettings.modelSection')}
          description={t('settings.tpeSettings.modelDesc')}
        >
          <TpeModelSelect models={MODELS} value={form.tpe_model} onValueChange={chooseModel} />
        </TitledCard>
        {block()}
      </ScrollView>
    </View>
  );
}

/**
 * Colours are missing here because they come from useTheme while rendering.
 */
const styles = StyleSheet.create({
  page: { flex: 1 },
  body: { gap: spacing.md, padding: spacing.md },
  notImplemented: { alignItems: 'center', gap: spacing.snug, padding: spacing.xl },
  centred: { textAlign: 'center' },
});
