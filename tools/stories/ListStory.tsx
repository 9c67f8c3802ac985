/*
 * Shows list rows with an icon, a subtitle, a value or a disabled state, and one row whose German
 * title and value are both long, to see how they share the width.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useDynamicsContext } from '../../src/app/context/dynamics';
import { ListCard } from '../../src/app/widgets/ListCard';
import { ListRow } from '../../src/app/widgets/ListRow';
import { Switch } from '../../src/app/widgets/Switch';

/**
 * Does nothing, but gives the rows a press handler, so that they are shown as rows that can be
 * opened.
 */
const open = () => {};

export function ListStory() {
  const { theme, language } = useDynamicsContext();
  const { imageTheme } = theme.theme;
  const { strings } = language;
  // The row with the reminder interval is rendered only while this is true, so the card also shows
  // how it changes its height.
  const [isOn, setOn] = useState(true);
  return (
    <View style={{ marginHorizontal: -20, gap: 20 }}>
      <ListCard>
        <ListRow
          icon={imageTheme.deviceNoticeRemindIcon}
          title={strings('notice_remind')}
          subtitle={strings('managerTip')}
          right={<Switch value={isOn} onValueChange={setOn} />}
        />
        {isOn && <ListRow title={strings('reminder_interval')} value="2 hr" onPress={open} />}
        <ListRow title={strings('about_device')} onPress={open} disabled />
      </ListCard>
      <ListCard>
        <ListRow
          title="Benachrichtigungseinstellungen für verbundene Geräte"
          value="Nur wenn das Telefon gesperrt ist"
          onPress={open}
        />
      </ListCard>
    </View>
  );
}
