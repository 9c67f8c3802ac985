/*
 * Draws the user's profile as rows, with a dialog for each field that can be edited. It keeps no
 * state itself: the UserInfoScreen model supplies the values, the loading state and the field
 * being edited. Tapping a row sets editedField in the model, which makes the matching dialog
 * visible, and confirming hands the new value to the model for upload. The model puts a change
 * into userBasicInfo at once, so a row shows it before the cloud has answered.
 */
import { StyleSheet } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import { useUnits } from '../../app/context/useUnits';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { DateSheet } from '../../app/widgets/DateSheet';
import { EmptyList } from '../../app/widgets/EmptyList';
import { ListCard } from '../../app/widgets/ListCard';
import { ListRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { ImagePickerView } from '../../app/widgets/pictures/ImagePickerView';
import { Text } from '../../app/widgets/Text';
import { addDays, formatDate, startOfDay } from '../../platform/dates/calendar';
import { GenderDialog } from '../pickers/GenderDialog';
import { HeightChooseDialog } from '../pickers/HeightChooseDialog';
import { WeightChooseDialog } from '../pickers/WeightChooseDialog';
import { Avatar } from './Avatar';
import { formatHeight, formatWeight, getHeight, getWeight } from './bodyMeasurements';
import { Gender } from './personalProfile';
import { type UserInfoParams, UserInfoScreen } from './UserInfoScreen';
import { UserInfoTextInputView } from './UserInfoTextInputView';

type Props = ScreenComponentProps<UserInfoParams>;

/**
 * Translation keys for the gender row. Each gender code needs an entry here, because the row looks
 * up its text by the code without a fallback.
 */
const genderKeys = {
  [Gender.male]: 'firstTime_page_male',
  [Gender.female]: 'firstTime_page_female',
  [Gender.notSet]: 'not_set',
} as const;

/**
 * Picture, name and email are shown in every loading state, since the login already supplies them.
 * The personal data appears only when loading is done, so nobody edits values that aren't known
 * yet. After a failure a retry button takes its place, and it disappears while the profile is
 * loading again. The model itself closes the picture dialog, and the name dialog once the name is
 * valid; saveChange, changeHeight and changeWeight leave editedField as it is.
 */
export function UserInfoScreenView({ navigation, screenProps }: Props) {
  const [model, { userBasicInfo, loadingState, editedField }] = useScreenModel(
    () => new UserInfoScreen(navigation),
  );
  const { strings } = screenProps.language;
  const { imageTheme, textTheme } = screenProps.theme.theme;
  // Rows and wheels must use the same units, and both follow a change made while the screen is
  // open. The profile keeps its own values: a height of 70 is shown as 70cm or as 2ft 4in.
  const { lengthUnitType, weightUnitType } = useUnits();
  // The default for gender serves only the row and the dialog. The profile itself stays without a
  // gender, so the profile tab doesn't receive one that was never loaded.
  const { headUrl, name, account, birth, gender = Gender.notSet } = userBasicInfo;
  // Both the latest date that can be selected and the suggestion if no birthday is set. On 1 March
  // 2026 this is 28 February 2026.
  const yesterday = startOfDay(addDays(Date.now(), -1));
  return (
    <Page>
      <ListCard>
        <ListRow
          title={strings('avatar')}
          rightElement={<Avatar url={headUrl} size={48} />}
          onPress={() => model.startEditing('avatar')}
        />
        <ListRow
          title={strings('nickname')}
          value={name || strings('not_set')}
          onPress={() => model.startEditing('name')}
        />
        <ListRow
          title={strings('email_msg')}
          rightElement={
            <Text numberOfLines={1} style={[textTheme.flatListItemRightTitle, styles.address]}>
              {account}
            </Text>
          }
        />
      </ListCard>
      {loadingState === 'failed' && (
        <EmptyList image={imageTheme.userIcon} title="" onRetry={() => void model._onQueryUserInfoData()} />
      )}
      {loadingState === 'done' && (
        <ListCard>
          <ListRow
            title={strings('gender')}
            value={strings(genderKeys[gender])}
            onPress={() => model.startEditing('gender')}
          />
          <ListRow
            title={strings('birthday')}
            value={birth || strings('not_set')}
            onPress={() => model.startEditing('birth')}
          />
          <ListRow
            title={strings('height')}
            value={formatHeight(lengthUnitType, userBasicInfo)}
            onPress={() => model.startEditing('height')}
          />
          <ListRow
            title={strings('weight')}
            value={formatWeight(weightUnitType, userBasicInfo)}
            onPress={() => model.startEditing('weight')}
          />
        </ListCard>
      )}

      <ImagePickerView
        visible={editedField === 'avatar'}
        onConfirmClick={(usesCamera) => void model._onSelectType(usesCamera)}
        onCancelClick={model.stopEditing}
      />
      <UserInfoTextInputView
        visible={editedField === 'name'}
        titleText={strings('modify_nickname')}
        detailText={name ?? ''}
        onConfirmClick={model.changeName}
        onCancelClick={model.stopEditing}
      />
      <GenderDialog
        visible={editedField === 'gender'}
        gender={gender}
        onConfirm={(newGender) => void model.saveChange({ gender: newGender })}
        onCancel={model.stopEditing}
      />
      <DateSheet
        visible={editedField === 'birth'}
        title={strings('birthday')}
        day={birth || formatDate(yesterday, 'YYYY-MM-DD')}
        maxDate={yesterday}
        onConfirm={(day) => void model.saveChange({ birth: day })}
        onCancel={model.stopEditing}
      />
      <HeightChooseDialog
        visible={editedField === 'height'}
        unit={lengthUnitType}
        height={getHeight(lengthUnitType, userBasicInfo)}
        onConfirm={model.changeHeight}
        onCancel={model.stopEditing}
      />
      <WeightChooseDialog
        visible={editedField === 'weight'}
        unit={weightUnitType}
        weight={getWeight(weightUnitType, userBasicInfo)}
        onConfirm={model.changeWeight}
        onCancel={model.stopEditing}
      />
    </Page>
  );
}

// A function, so that the title comes from the language in the current screenProps.
UserInfoScreenView.navigationOptions = ({ screenProps }: Props): ScreenOptions => ({
  title: screenProps.language.strings('mine_info'),
});

/**
 * A long email address is cut off after one line and leaves at least a quarter of the width to the
 * title.
 */
const styles = StyleSheet.create({ address: { flexShrink: 1, maxWidth: '75%' } });
