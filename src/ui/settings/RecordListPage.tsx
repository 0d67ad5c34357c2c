import { type ComponentProps, Fragment, type ReactNode, useState } from 'react';
import { RightTo } from '../RightTo';
import type { Crumb } from './Breadcrumb';
import { matchesSearch } from './matchesSearch';
import { SettingsListPage } from './SettingsListPage';
import { SettingsScreenHeader } from './SettingsScreenHeader';
import { useCatalogGuard } from './useCatalogGuard';

type Props<R> = {
  title: string;
  subtitle?: string;
  breadcrumb?: readonly Crumb[];
  onBack?: () => void;
  records: readonly R[];
  addLabel: string;
  /** Without it nothing can be searched. */
  search?: {
    readonly placeholder: string;
    /** What of a record is searched. */
    readonly texts: (record: R) => readonly (string | null)[];
  };
  empty: (isSearched: boolean) => ComponentProps<typeof SettingsListPage>['empty'];
  onRefresh?: () => void;
  /** Scrolls with the rows. */
  above?: ReactNode;
  /** A `SettingsListRow`; `edit` opens the record's form. */
  row: (record: R, edit: () => void) => ReactNode;
  /** The form of a record, or of a new one. */
  form: (record: R | null, close: () => void) => ReactNode;
};

/** A settings page that lists, searches, adds and edits one kind of record that the back office may manage. */
export function RecordListPage<R extends { readonly id: string }>(props: Props<R>) {
  const { records, search, empty, row, form } = props;
  const { isLocked, guardWrite } = useCatalogGuard();
  const [typed, setTyped] = useState('');
  const [edited, setEdited] = useState<R | 'new' | null>(null);
  const found = search ? records.filter((record) => matchesSearch(typed, ...search.texts(record))) : records;
  return (
    <>
      <SettingsListPage
        header={
          <SettingsScreenHeader
            title={props.title}
            subtitle={props.subtitle}
            breadcrumb={props.breadcrumb}
            showBackButton
            onBack={props.onBack}
            primaryAction={{
              label: props.addLabel,
              icon: 'add',
              onPress: () => guardWrite(() => setEdited('new'), 'create'),
              disabled: isLocked,
            }}
            showCatalogLock
          />
        }
        search={typed}
        onSearch={search && setTyped}
        searchPlaceholder={search?.placeholder}
        empty={empty(typed.trim() !== '')}
        onRefresh={props.onRefresh}
        above={props.above}
      >
        {found.map((record) => (
          <Fragment key={record.id}>
            {row(record, () => guardWrite(() => setEdited(record), 'change'))}
          </Fragment>
        ))}
      </SettingsListPage>
      {edited ? (
        <RightTo act={edited === 'new' ? 'create' : 'change'}>
          {form(edited === 'new' ? null : edited, () => setEdited(null))}
        </RightTo>
      ) : null}
    </>
  );
}
