/*
 * Lists the phone's contacts that aren't on the watch yet, narrowed by the text in the search
 * field, and lets the user tick some. Typing and ticking go to the model, whose state comes back
 * as the matching records and the selection. Confirming happens in the header: the model puts a
 * setContacts callback into the route params for as long as something is selected.
 */
import { StyleSheet } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import { HeaderButton } from '../../app/navigation/ScreenHeader';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { CardList } from '../../app/widgets/CardList';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { EmptyList } from '../../app/widgets/EmptyList';
import { OptionRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { SearchField } from '../../app/widgets/SearchField';
import { type ContactsListSearchParams, ContactsListSearchScreen } from './ContactsListSearchScreen';
import { removeWhitespace } from './contacts';

type Props = ScreenComponentProps<ContactsListSearchParams>;

export function ContactsListSearchScreenView({ navigation, screenProps }: Props) {
  const [model, state] = useScreenModel(() => new ContactsListSearchScreen(navigation));
  // searchRecords may be empty because nothing matches or because the phone's contacts couldn't be
  // read. hasLoadingFailed tells these apart, and only a failure offers a retry.
  const { searchText, searchRecords, selectedContacts, hasLoadingFailed, loading } = state;
  const { imageTheme } = screenProps.theme.theme;
  const { strings } = screenProps.language;
  // Ticks compare contacts by object identity. Filtering passes on the same objects, so a contact
  // ticked under one search text is still ticked after the text changes, even if it was hidden in
  // between.
  return (
    <Page isScrollable={false} style={styles.page}>
      <SearchField value={searchText} onChange={model._onStartSearch} />
      {searchRecords.length === 0 && !loading ? (
        <EmptyList
          image={imageTheme.flatListSearchEmptyIcon}
          title={strings('dial_search_empty')}
          onRetry={hasLoadingFailed ? model.loadContacts : undefined}
        />
      ) : (
        <CardList
          items={searchRecords}
          getKey={({ contactNumber }) => contactNumber}
          renderRow={(contact) => (
            <OptionRow
              isMultiSelect
              icon={imageTheme.flatListItemLeftContactIcon}
              iconSize={40}
              title={contact.contactName}
              subtitle={removeWhitespace(contact.contactNumber)}
              isSelected={selectedContacts.includes(contact)}
              onPress={() => model._onContactsItemClick(contact)}
            />
          )}
        />
      )}
      <CommonLoadingView show={loading} loadindText={strings('loading')} />
    </Page>
  );
}

ContactsListSearchScreenView.navigationOptions = ({ navigation, screenProps }: Props): ScreenOptions => {
  // Undefined at first and again once the last contact is deselected, which disables the confirm
  // button.
  const { setContacts } = navigation.params;
  const { strings } = screenProps.language;
  return {
    title: strings('add_contact'),
    right: (
      <HeaderButton
        image={screenProps.theme.theme.imageTheme.navConfirmIcon}
        label={strings('confirm')}
        disabled={!setContacts}
        onPress={() => setContacts?.()}
      />
    ),
  };
};

const styles = StyleSheet.create({ page: { paddingTop: 16 } });
