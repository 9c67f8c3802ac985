import { type ReactNode, useState } from 'react';
import { Pressable } from 'react-native';
import { useDynamicsContext } from '../../src/app/context/dynamics';
import { AccountCommonDialog } from '../../src/app/widgets/AccountCommonDialog';
import { CommonAlertModal } from '../../src/app/widgets/CommonAlertModal';
import { CommonDialog } from '../../src/app/widgets/CommonDialog';
import { CommonLoadingView } from '../../src/app/widgets/CommonLoadingView';
import { DateSheet } from '../../src/app/widgets/DateSheet';
import { openDialog } from '../../src/app/widgets/openDialog';
import { Progress } from '../../src/app/widgets/Progress';
import { Text } from '../../src/app/widgets/Text';
import { toastLong, toastShort } from '../../src/app/widgets/toast';
import { UserAgreementView } from '../../src/app/widgets/UserAgreementView';
import { WheelSheet } from '../../src/app/widgets/WheelSheet';
import { formatDate, padTwoDigits } from '../../src/platform/dates/calendar';
import { Section } from './Section';

const hours = Array.from({ length: 24 }, (_, hour) => padTwoDigits(hour));
const minutes = Array.from({ length: 60 }, (_, minute) => padTwoDigits(minute));

type Shown =
  | 'dialog'
  | 'warning'
  | 'notice'
  | 'alert'
  | 'agreement'
  | 'account'
  | 'answers'
  | 'loading'
  | 'wheels'
  | 'alert level'
  | 'picker';

export function DialogStory() {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const { strings } = language;
  const [shown, setShown] = useState<Shown>();
  const close = () => setShown(undefined);
  const off = strings('shut_off');

  const openByCall = () => {
    const dialog = openDialog({
      content: strings('task_reminder_tips'),
      leftTitle: strings('no'),
      rightTitle: strings('yes'),
      leftButFunc: () => dialog.close(),
      rightButFunc: () => dialog.close(),
    });
  };
  const wait = () => {
    setShown('loading');
    setTimeout(close, 3000);
  };
  const accountLook = {
    dialogStyle: { backgroundColor: colorTheme.viewBackgroundColor },
    titleStyle: textTheme.dialogTextTitle13,
    positiveButtonTitleStyle: [textTheme.dialogTextTitle12, { color: colorTheme.accentColor }],
    negativeButtonTitleStyle: textTheme.dialogTextTitle12,
    positiveButtonStyle: { backgroundColor: colorTheme.viewBackgroundColor },
    negativeButtonStyle: { backgroundColor: colorTheme.viewBackgroundColor },
  };

  return (
    <Section title="Tap to open">
      <Opener label="Dialog" open={() => setShown('dialog')} />
      <Opener label="Dialog with a title and a long text" open={() => setShown('warning')} />
      <Opener label="Dialog with one button and a very long text" open={() => setShown('notice')} />
      <Opener label="Dialog opened by call" open={openByCall} />
      <Opener label="Alert" open={() => setShown('alert')} />
      <Opener label="Agreement" open={() => setShown('agreement')} />
      <Opener label="Account notice" open={() => setShown('account')} />
      <Opener label="Account question with three answers" open={() => setShown('answers')} />
      <Opener label="Loading" open={wait} />
      <Opener
        label="Progress"
        open={() => Progress.showProgress({ rotate: true, message: 'Loading', duration: 3000 })}
      />
      <Opener label="Sheet with wheels" open={() => setShown('wheels')} />
      <Opener label="Sheet with a wheel that has an Off" open={() => setShown('alert level')} />
      <Opener label="Sheet with a date" open={() => setShown('picker')} />
      <Opener label="Toast" open={() => toastShort(strings('connect_device_tip'))} />
      <Opener label="Long toast" open={() => toastLong(strings('no_storage_tips'))} />
      <Opener
        label="Toast at the top"
        open={() => toastShort(strings('click_too_fast'), { position: 'top' })}
      />

      <CommonDialog
        show={shown === 'dialog'}
        content={strings('isUnbind_device')}
        leftTitle={strings('no')}
        rightTitle={strings('yes')}
        leftButFunc={close}
        rightButFunc={close}
      />
      <CommonDialog
        show={shown === 'warning'}
        title={strings('background_protection_dialog_title')}
        content={strings('otaWarning')}
        leftTitle={strings('know_desc')}
        rightTitle={strings('go_set_desc')}
        leftButFunc={close}
        rightButFunc={close}
      />
      <CommonDialog
        show={shown === 'notice'}
        isSingleBut
        content={(['score_content_one', 'score_content_two', 'score_content_three'] as const)
          .map(strings)
          .join('\n\n')}
        leftTitle={strings('confirm')}
        leftButFunc={close}
      />
      <CommonAlertModal isShow={shown === 'alert'} onFailBlock={close} onSuccessBlock={close}>
        <Text style={textTheme.dialogTextTitle2}>{strings('gpsTips')}</Text>
      </CommonAlertModal>
      <AccountCommonDialog
        {...accountLook}
        visible={shown === 'agreement'}
        dialogLayoutPreset="large"
        title={strings('userAgreement')}
        positiveButtonTitle={strings('agreen')}
        negativeButtonTitle={strings('disagreen')}
        onPositiveButtonPress={close}
        onNegativeButtonPress={close}
      >
        <UserAgreementView />
      </AccountCommonDialog>
      <AccountCommonDialog
        {...accountLook}
        visible={shown === 'account'}
        singleButton
        message={strings('account_login_another')}
        messageStyle={textTheme.dialogTextTitle2}
        positiveButtonTitle={strings('confirm')}
        onPositiveButtonPress={close}
      />
      <AccountCommonDialog
        {...accountLook}
        visible={shown === 'answers'}
        buttonsDirection="column"
        extendsButton={
          <Pressable accessibilityRole="button" onPress={close} style={{ height: 46, paddingTop: 8 }}>
            <Text style={textTheme.dialogTextTitle12}>{strings('cancel')}</Text>
          </Pressable>
        }
        title={strings('userAgreement')}
        positiveButtonTitle={strings('agreen')}
        negativeButtonTitle={strings('disagreen')}
        onPositiveButtonPress={close}
        onNegativeButtonPress={close}
      />
      <CommonLoadingView
        show={shown === 'loading'}
        loadindText={strings('loading')}
        indicatorColor={colorTheme.accentColor}
        textColor={textTheme.loadingTitle.color}
        textFamily={textTheme.loadingTitle.fontFamily}
      />
      <WheelSheet
        visible={shown === 'wheels'}
        title={strings('time')}
        wheels={[
          { label: strings('hour'), rows: hours, start: '07' },
          { label: strings('minute'), rows: minutes, start: '30' },
        ]}
        onConfirm={(hour, minute) => toastShort(`${hour}:${minute}`)}
        onCancel={close}
      />
      <WheelSheet
        visible={shown === 'alert level'}
        title={strings('heart_rate')}
        wheels={[{ rows: [off, '100', '110', '120'], start: off, unit: 'BPM', rowWithoutUnit: off }]}
        onConfirm={(level) => toastShort(level)}
        onCancel={close}
      />
      <DateSheet
        visible={shown === 'picker'}
        day={formatDate(Date.now(), 'YYYY-MM-DD')}
        onConfirm={toastShort}
        onCancel={close}
      />
    </Section>
  );
}

function Opener({ label, open }: { label: ReactNode; open: () => void }) {
  const { textTheme } = useDynamicsContext().theme.theme;
  return (
    <Pressable accessibilityRole="button" onPress={open} style={{ paddingVertical: 6 }}>
      <Text style={textTheme.flatListItemTitle}>{label}</Text>
    </Pressable>
  );
}
