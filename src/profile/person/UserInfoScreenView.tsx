import { StyleSheet } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import { useUnits } from '../../app/context/useUnits';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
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
import { heightIn, heightText, weightIn, weightText } from './bodyValues';
import { Gender } from './personalProfile';
import { type UserInfoParams, UserInfoScreen } from './UserInfoScreen';
import { UserInfoTextInputView } from './UserInfoTextInputView';

type Input = ScreenInput<UserInfoParams>;

const genderKeys = {
  [Gender.male]: 'firstTime_page_male',
  [Gender.female]: 'firstTime_page_female',
  [Gender.notSet]: 'not_set',
} as const;

export function UserInfoScreenView({ navigation, screenProps }: Input) {
  const [model, { userBasicInfo, reading, edited }] = useScreenModel(() => new UserInfoScreen(navigation));
  const { strings } = screenProps.language;
  const { imageTheme, textTheme } = screenProps.theme.theme;
  const { lengthUnitType, weightUnitType } = useUnits();
  const { headUrl, name, account, birth, gender = Gender.notSet } = userBasicInfo;
  const yesterday = startOfDay(addDays(Date.now(), -1));
  return (
    <Page>
      <ListCard>
        <ListRow
          title={strings('avatar')}
          right={<Avatar url={headUrl} size={48} />}
          onPress={() => model.edit('picture')}
        />
        <ListRow
          title={strings('nickname')}
          value={name || strings('not_set')}
          onPress={() => model.edit('name')}
        />
        <ListRow
          title={strings('email_msg')}
          right={
            <Text numberOfLines={1} style={[textTheme.flatListItemRightTitle, styles.address]}>
              {account}
            </Text>
          }
        />
      </ListCard>
      {reading === 'failed' && (
        <EmptyList picture={imageTheme.userIcon} title="" onRetry={() => void model._onQueryUserInfoData()} />
      )}
      {reading === 'done' && (
        <ListCard>
          <ListRow
            title={strings('gender')}
            value={strings(genderKeys[gender])}
            onPress={() => model.edit('gender')}
          />
          <ListRow
            title={strings('birthday')}
            value={birth || strings('not_set')}
            onPress={() => model.edit('birth')}
          />
          <ListRow
            title={strings('height')}
            value={heightText(lengthUnitType, userBasicInfo)}
            onPress={() => model.edit('height')}
          />
          <ListRow
            title={strings('weight')}
            value={weightText(weightUnitType, userBasicInfo)}
            onPress={() => model.edit('weight')}
          />
        </ListCard>
      )}

      <ImagePickerView
        visible={edited === 'picture'}
        onConfirmClick={(isCamera) => void model._onSelectType(isCamera)}
        onCancelClick={model.endEdit}
      />
      <UserInfoTextInputView
        visible={edited === 'name'}
        titleText={strings('modify_nickname')}
        detailText={name ?? ''}
        onConfirmClick={model.changeName}
        onCancelClick={model.endEdit}
      />
      <GenderDialog
        visible={edited === 'gender'}
        gender={gender}
        onConfirm={(chosen) => model.change({ gender: chosen })}
        onCancel={model.endEdit}
      />
      <DateSheet
        visible={edited === 'birth'}
        title={strings('birthday')}
        day={birth || formatDate(yesterday, 'YYYY-MM-DD')}
        latest={yesterday}
        onConfirm={(day) => model.change({ birth: day })}
        onCancel={model.endEdit}
      />
      <HeightChooseDialog
        visible={edited === 'height'}
        unit={lengthUnitType}
        height={heightIn(lengthUnitType, userBasicInfo)}
        onConfirm={model.changeHeight}
        onCancel={model.endEdit}
      />
      <WeightChooseDialog
        visible={edited === 'weight'}
        unit={weightUnitType}
        weight={weightIn(weightUnitType, userBasicInfo)}
        onConfirm={model.changeWeight}
        onCancel={model.endEdit}
      />
    </Page>
  );
}

UserInfoScreenView.navigationOptions = ({ screenProps }: Input): ScreenOptions => ({
  title: screenProps.language.strings('mine_info'),
});

const styles = StyleSheet.create({ address: { flexShrink: 1, maxWidth: '75%' } });
