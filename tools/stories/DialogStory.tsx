import { type ReactNode, useState } from 'react';
import { Pressable, View } from 'react-native';
import { useDynamicsContext } from '../../src/app/context/dynamics';
import { AccountCommonDialog } from '../../src/app/widgets/AccountCommonDialog';
import { BottomDoubleButton } from '../../src/app/widgets/BottomDoubleButton';
import { CommonAlertModal } from '../../src/app/widgets/CommonAlertModal';
import { CommonDialog } from '../../src/app/widgets/CommonDialog';
import { CommonLoadingView } from '../../src/app/widgets/CommonLoadingView';
import { openDialog } from '../../src/app/widgets/openDialog';
import { Progress } from '../../src/app/widgets/Progress';
import { Sheet } from '../../src/app/widgets/Sheet';
import { Text } from '../../src/app/widgets/Text';
import { toastLong, toastShort } from '../../src/app/widgets/toast';
import { UserAgreementView } from '../../src/app/widgets/UserAgreementView';
import { WheelBand, WheelColumn } from '../../src/app/widgets/WheelColumn';
import { Section } from './Section';

const intervals = ['0.5', '1', '1.5', '2', '2.5', '3'];

type Shown =
  'dialog' | 'warning' | 'notice' | 'alert' | 'agreement' | 'account' | 'answers' | 'loading' | 'sheet';

export function DialogStory() {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const { strings } = language;
  const [shown, setShown] = useState<Shown>();
  const close = () => setShown(undefined);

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
      <Opener label="Sheet" open={() => setShown('sheet')} />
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
      <Sheet visible={shown === 'sheet'} onDismiss={close}>
        <View style={{ paddingHorizontal: 20, paddingBottom: 20, gap: 20 }}>
          <Text style={textTheme.dialogTextTitle}>{strings('reminder_interval')}</Text>
          <WheelBand rowHeight={88}>
            <WheelColumn
              rows={intervals}
              startIndex={3}
              rowHeight={88}
              onRest={() => {}}
              style={{ flex: 1 }}
            />
          </WheelBand>
        </View>
        <BottomDoubleButton onErrorBlock={close} onSuccessBlock={close} />
      </Sheet>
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
