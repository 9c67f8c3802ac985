/*
 * Shows the contacts held by the watch, as plain rows or, while editing, as rows that can be
 * ticked for deletion. The model owns the list, the selection and the dialog's state; the
 * component draws them and passes taps back. The header is built outside the component, so the
 * model copies what it needs into the editing param. Deleting leads from the footer through the
 * confirming dialog to the model, and adding leads to the search screen.
 */
import { Image, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useScreenModel } from '../../app/context/useScreenModel';
import { HeaderButton, HeaderTextButton } from '../../app/navigation/ScreenHeader';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { CommonDialog } from '../../app/widgets/CommonDialog';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { EmptyList } from '../../app/widgets/EmptyList';
import { FooterButton } from '../../app/widgets/FooterButton';
import { ListCard } from '../../app/widgets/ListCard';
import { ListRow, OptionRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';
import { StringsWithParams } from '../../i18n/lookup';
import { type ContactsListParams, ContactsListScreen } from './ContactsListScreen';
import { getContactLimit, includesContact, removeWhitespace } from './contacts';

type Props = ScreenComponentProps<ContactsListParams>;

export function ContactsListScreenView({ navigation, screenProps }: Props) {
  const [model, state] = useScreenModel(() => new ContactsListScreen(navigation));
  const { contactsList, isEdit, selectedContacts, loading } = state;
  const { imageTheme, textTheme } = screenProps.theme.theme;
  const { strings } = screenProps.language;
  // Available even before the watch's list has been read, because the model then reads it on the
  // press and goes on only if the watch responds.
  const addButton = (
    <FooterButton icon={imageTheme.butAddIcon} text={strings('addTo')} onPress={model._onAddContactsClick} />
  );
  // True for undefined, when the watch hasn't responded, as well as for an empty list. Only
  // undefined offers a retry below, since an empty list is a real answer. While loading, the empty
  // view is held back.
  const isEmpty = !contactsList?.length;
  return (
    <Page
      isScrollable={!isEmpty}
      footer={isEdit ? <EditButtons model={model} hasSelection={selectedContacts.length > 0} /> : addButton}
    >
      {isEmpty && !loading && (
        <EmptyList
          image={imageTheme.flatListContactEmptyIcon}
          title={strings('noContacts')}
          text={strings('contactsSetTips')}
          onRetry={contactsList ? undefined : model._onGetDeviceContactList}
        />
      )}
      {!isEmpty && (
        <>
          <ListCard>
            {contactsList.map((contact, index) => {
              const { contactName, contactNumber } = contact;
              // Shared by both kinds of row, so a contact looks the same when editing starts.
              // Whitespace is removed from the number for display only; the contact passed to the
              // model keeps it.
              const rowProps = {
                icon: imageTheme.flatListItemLeftContactIcon,
                iconSize: 40,
                title: contactName,
                subtitle: removeWhitespace(contactNumber),
              };
              // A number may occur twice, so the index makes the key unique: two entries with 555
              // at positions 0 and 1 get "555 0" and "555 1".
              const key = `${contactNumber} ${index}`;
              // A plain row gets no onPress, so the selection can't change outside editing.
              if (!isEdit) return <ListRow key={key} {...rowProps} />;
              // The tick uses includesContact, the same comparison with which the model selects,
              // deselects and deletes, so what is ticked is what gets deleted.
              return (
                <OptionRow
                  key={key}
                  {...rowProps}
                  isMultiSelect
                  isSelected={includesContact(selectedContacts, contact)}
                  onPress={() => model._onContactsItemClick(contact)}
                />
              );
            })}
          </ListCard>
          <Text style={[textTheme.flatListItemSectionTitle, styles.note]}>
            {StringsWithParams('ten_contacts_detail', { s: getContactLimit(navigation.params.pid) })}
          </Text>
        </>
      )}
      <CommonLoadingView show={loading} loadindText={strings('loading')} />
      <CommonDialog
        show={state.isShowDelete}
        content={strings('removeContacts_detail')}
        leftTitle={strings('no')}
        rightTitle={strings('yes')}
        leftButFunc={model.closeDeleteDialog}
        rightButFunc={model._onDeleteContactsClick}
      />
    </Page>
  );
}

interface EditButtonsProps {
  model: ContactsListScreen;
  hasSelection: boolean;
}

/**
 * isSelectAll is a getter on the model, not a subscription. Its value here is refreshed because
 * the parent renders again when the model's state changes.
 */
function EditButtons({ model, hasSelection }: EditButtonsProps) {
  const { theme, language } = useDynamicsContext();
  const { imageTheme, textTheme } = theme.theme;
  // The getter compares the whole list with the selection. With three contacts, ticking the third
  // by hand also ticks this box, and unticking one of them clears it.
  const checkboxIcon = model.isSelectAll
    ? imageTheme.flatListItemSelectedRoundIcon
    : imageTheme.flatListItemUnSelectedRoundIcon;
  // Delete only opens the dialog, and is disabled without a selection, for which the model
  // wouldn't open it either. The second button works as a checkbox: pressing it when ticked clears
  // the selection.
  return (
    <View style={styles.footer}>
      <Pressable
        accessibilityRole="button"
        disabled={!hasSelection}
        onPress={model.openDeleteDialog}
        style={[styles.button, !hasSelection && styles.disabled]}
      >
        <Image source={hasSelection ? imageTheme.butDelIcon : imageTheme.butDelDefIcon} style={styles.icon} />
        <Text style={textTheme.textTitle15}>{language.strings('delete')}</Text>
      </Pressable>
      <Pressable
        accessibilityRole="checkbox"
        aria-checked={model.isSelectAll}
        onPress={model._onSelectAllClick}
        style={styles.button}
      >
        <Image source={checkboxIcon} style={styles.checkbox} />
        <Text style={textTheme.textTitle15}>{language.strings('select_all_contact')}</Text>
      </Pressable>
    </View>
  );
}

// Has no access to the model, so it depends on the editing param alone. The result is one of three
// headers: just the title, an edit button, or a confirm button with left set to null.
ContactsListScreenView.navigationOptions = ({ navigation, screenProps }: Props): ScreenOptions => {
  const { editing } = navigation.params;
  const { strings } = screenProps.language;
  const options = { title: strings('topContactsSet') };
  // This is also the case before the model's first update, while the params hold only what the
  // opening screen passed.
  if (!editing) return options;
  if (!editing.isEdit) {
    return {
      ...options,
      right: <HeaderTextButton text={strings('edit_contact')} onPress={editing.toggle} />,
    };
  }
  const { navConfirmIcon, navDefConfirmIcon } = screenProps.theme.theme.imageTheme;
  // The image merely tells whether something is selected. Either way the button calls the same
  // toggle, which ends editing and drops the selection without deleting anything.
  const image = editing.hasSelection ? navConfirmIcon : navDefConfirmIcon;
  return {
    ...options,
    left: null,
    right: <HeaderButton image={image} label={strings('confirm')} onPress={editing.toggle} />,
  };
};

const styles = StyleSheet.create({
  note: { marginHorizontal: 40 },
  footer: { flexDirection: 'row', justifyContent: 'space-evenly', paddingVertical: 12 },
  button: { minHeight: 52, paddingHorizontal: 20, flexDirection: 'row', alignItems: 'center', gap: 8 },
  disabled: { opacity: 0.5 },
  icon: { width: 24, height: 24 },
  checkbox: { width: 20, height: 20 },
});
