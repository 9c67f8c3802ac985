import { StyleSheet } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import { HeaderButton } from '../../app/navigation/ScreenHeader';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { CardList } from '../../app/widgets/CardList';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { EmptyList } from '../../app/widgets/EmptyList';
import { ChoiceRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { SearchField } from '../../app/widgets/SearchField';
import { type ContactsListSearchParams, ContactsListSearchScreen } from './ContactsListSearchScreen';
import { withoutBlanks } from './contacts';

type Input = ScreenInput<ContactsListSearchParams>;

export function ContactsListSearchScreenView({ navigation, screenProps }: Input) {
  const [model, state] = useScreenModel(() => new ContactsListSearchScreen(navigation));
  const { searchText, searchRecords, chosen, hasFailed, loading } = state;
  const { imageTheme } = screenProps.theme.theme;
  const { strings } = screenProps.language;
  return (
    <Page isScrolled={false} style={styles.page}>
      <SearchField value={searchText} onChange={model._onStartSearch} />
      {searchRecords.length === 0 && !loading ? (
        <EmptyList
          picture={imageTheme.flatListSearchEmptyIcon}
          title={strings('dial_search_empty')}
          onRetry={hasFailed ? model.load : undefined}
        />
      ) : (
        <CardList
          items={searchRecords}
          keyOf={({ contactNumber }) => contactNumber}
          renderRow={(contact) => (
            <ChoiceRow
              isOneOfSeveral
              icon={imageTheme.flatListItemLeftContactIcon}
              iconSize={40}
              title={contact.contactName}
              subtitle={withoutBlanks(contact.contactNumber)}
              isChosen={chosen.includes(contact)}
              onPress={() => model._onContactsItemClick(contact)}
            />
          )}
        />
      )}
      <CommonLoadingView show={loading} loadindText={strings('loading')} />
    </Page>
  );
}

ContactsListSearchScreenView.navigationOptions = ({ navigation, screenProps }: Input): ScreenOptions => {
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
