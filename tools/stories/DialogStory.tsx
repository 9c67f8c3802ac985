/*
 * Shows a list of buttons that open the app's dialogs, sheets, loading views and toasts with
 * sample texts. The dialogs and sheets in the JSX stay rendered and get their visibility from one
 * shared state, the name of the visible one, so at most one of them is shown at a time. A button
 * sets the name, and a callback of the dialog or, for the loading view, a timer clears it. The
 * dialog opened by call, the progress view and the toasts bypass this state, because a function
 * call starts them.
 */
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

/**
 * The rows "00" to "23" of the hour wheel. Its initial value "07" is written with two digits, too,
 * so that it equals one of the rows.
 */
const hours = Array.from({ length: 24 }, (_, hour) => padTwoDigits(hour));
/**
 * The rows "00" to "59" of the minute wheel. The index of a row is its minute, so the initial
 * value "30" is the row at index 30.
 */
const minutes = Array.from({ length: 60 }, (_, minute) => padTwoDigits(minute));

/**
 * The keys that connect a button with its dialog; they are never displayed. A new dialog needs a
 * name here, a button that sets it and an element that compares with it. The compiler rejects a
 * misspelled name in both places. "alert" is the modal with its own children, while "alert level"
 * is the sheet with the heart rate wheel.
 */
type DialogName =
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
  | 'date';

export function DialogStory() {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const { strings } = language;
  // Undefined means that no dialog is visible, which is also the state at the start. Setting
  // another name hides the previous dialog and shows the new one in the same render.
  const [visibleDialogName, setVisibleDialogName] = useState<DialogName>();
  // This clears the name without asking which dialog is open, so the dialogs can share it, and
  // both answers to a question do the same here.
  const closeDialog = () => setVisibleDialogName(undefined);
  // The wheel for the alert level uses this text as a row, as the initial value and as the row
  // without a unit. One constant keeps the three equal in every language.
  const offLabel = strings('shut_off');

  const openConfirmDialog = () => {
    // The callbacks below refer to this constant before it has its value. That works because they
    // run on a press, after openDialog has returned the handle. This dialog isn't tied to the
    // state above, so closeDialog has no effect on it.
    const dialog = openDialog({
      content: strings('task_reminder_tips'),
      leftTitle: strings('no'),
      rightTitle: strings('yes'),
      leftButFunc: () => dialog.close(),
      rightButFunc: () => dialog.close(),
    });
  };
  // The loading view gets no callback that could close it, so a timer clears the name after 3
  // seconds.
  const showLoading = () => {
    setVisibleDialogName('loading');
    setTimeout(closeDialog, 3000);
  };
  // Three account dialogs spread these styles before their own props, so a dialog can override a
  // style by naming it after the spread. The object is built inside the component because it
  // depends on the current theme. In the title style of the positive button, the accent colour
  // comes last in the array and therefore wins over the colour of the text style.
  const accountDialogStyles = {
    dialogStyle: { backgroundColor: colorTheme.viewBackgroundColor },
    titleStyle: textTheme.dialogTextTitle13,
    positiveButtonTitleStyle: [textTheme.dialogTextTitle12, { color: colorTheme.accentColor }],
    negativeButtonTitleStyle: textTheme.dialogTextTitle12,
    positiveButtonStyle: { backgroundColor: colorTheme.viewBackgroundColor },
    negativeButtonStyle: { backgroundColor: colorTheme.viewBackgroundColor },
  };

  // The buttons come first, and the dialogs follow in the same section. The dialog with one button
  // uses the left title and the left callback for it, and its long text consists of three strings
  // with blank lines between them. The sheets show the confirmed value in a toast, while their
  // onCancel clears the name. The date sheet gets the current day, calculated again in every
  // render.
  return (
    <Section title="Tap to open">
      <OpenButton label="Dialog" onPress={() => setVisibleDialogName('dialog')} />
      <OpenButton
        label="Dialog with a title and a long text"
        onPress={() => setVisibleDialogName('warning')}
      />
      <OpenButton
        label="Dialog with one button and a very long text"
        onPress={() => setVisibleDialogName('notice')}
      />
      <OpenButton label="Dialog opened by call" onPress={openConfirmDialog} />
      <OpenButton label="Alert" onPress={() => setVisibleDialogName('alert')} />
      <OpenButton label="Agreement" onPress={() => setVisibleDialogName('agreement')} />
      <OpenButton label="Account notice" onPress={() => setVisibleDialogName('account')} />
      <OpenButton
        label="Account question with three answers"
        onPress={() => setVisibleDialogName('answers')}
      />
      <OpenButton label="Loading" onPress={showLoading} />
      <OpenButton
        label="Progress"
        onPress={() => Progress.showProgress({ rotate: true, message: 'Loading', duration: 3000 })}
      />
      <OpenButton label="Sheet with wheels" onPress={() => setVisibleDialogName('wheels')} />
      <OpenButton
        label="Sheet with a wheel that has an Off"
        onPress={() => setVisibleDialogName('alert level')}
      />
      <OpenButton label="Sheet with a date" onPress={() => setVisibleDialogName('date')} />
      <OpenButton label="Toast" onPress={() => toastShort(strings('connect_device_tip'))} />
      <OpenButton label="Long toast" onPress={() => toastLong(strings('no_storage_tips'))} />
      <OpenButton
        label="Toast at the top"
        onPress={() => toastShort(strings('click_too_fast'), { position: 'top' })}
      />

      <CommonDialog
        show={visibleDialogName === 'dialog'}
        content={strings('isUnbind_device')}
        leftTitle={strings('no')}
        rightTitle={strings('yes')}
        leftButFunc={closeDialog}
        rightButFunc={closeDialog}
      />
      <CommonDialog
        show={visibleDialogName === 'warning'}
        title={strings('background_protection_dialog_title')}
        content={strings('otaWarning')}
        leftTitle={strings('know_desc')}
        rightTitle={strings('go_set_desc')}
        leftButFunc={closeDialog}
        rightButFunc={closeDialog}
      />
      <CommonDialog
        show={visibleDialogName === 'notice'}
        isSingleBut
        content={(['score_content_one', 'score_content_two', 'score_content_three'] as const)
          .map(strings)
          .join('\n\n')}
        leftTitle={strings('confirm')}
        leftButFunc={closeDialog}
      />
      <CommonAlertModal
        isShow={visibleDialogName === 'alert'}
        onFailBlock={closeDialog}
        onSuccessBlock={closeDialog}
      >
        <Text style={textTheme.dialogTextTitle2}>{strings('gpsTips')}</Text>
      </CommonAlertModal>
      <AccountCommonDialog
        {...accountDialogStyles}
        visible={visibleDialogName === 'agreement'}
        dialogLayoutPreset="large"
        title={strings('userAgreement')}
        positiveButtonTitle={strings('agreen')}
        negativeButtonTitle={strings('disagreen')}
        onPositiveButtonPress={closeDialog}
        onNegativeButtonPress={closeDialog}
      >
        <UserAgreementView />
      </AccountCommonDialog>
      <AccountCommonDialog
        {...accountDialogStyles}
        visible={visibleDialogName === 'account'}
        singleButton
        message={strings('account_login_another')}
        messageStyle={textTheme.dialogTextTitle2}
        positiveButtonTitle={strings('confirm')}
        onPositiveButtonPress={closeDialog}
      />
      <AccountCommonDialog
        {...accountDialogStyles}
        visible={visibleDialogName === 'answers'}
        buttonsDirection="column"
        extendsButton={
          <Pressable accessibilityRole="button" onPress={closeDialog} style={{ height: 46, paddingTop: 8 }}>
            <Text style={textTheme.dialogTextTitle12}>{strings('cancel')}</Text>
          </Pressable>
        }
        title={strings('userAgreement')}
        positiveButtonTitle={strings('agreen')}
        negativeButtonTitle={strings('disagreen')}
        onPositiveButtonPress={closeDialog}
        onNegativeButtonPress={closeDialog}
      />
      <CommonLoadingView
        show={visibleDialogName === 'loading'}
        loadindText={strings('loading')}
        textColor={textTheme.loadingTitle.color}
        textFamily={textTheme.loadingTitle.fontFamily}
      />
      <WheelSheet
        visible={visibleDialogName === 'wheels'}
        title={strings('time')}
        wheels={[
          { label: strings('hour'), rows: hours, initialValue: '07' },
          { label: strings('minute'), rows: minutes, initialValue: '30' },
        ]}
        onConfirm={(hour, minute) => toastShort(`${hour}:${minute}`)}
        onCancel={closeDialog}
      />
      <WheelSheet
        visible={visibleDialogName === 'alert level'}
        title={strings('heart_rate')}
        wheels={[
          {
            rows: [offLabel, '100', '110', '120'],
            initialValue: offLabel,
            unit: 'BPM',
            rowWithoutUnit: offLabel,
          },
        ]}
        onConfirm={(level) => toastShort(level)}
        onCancel={closeDialog}
      />
      <DateSheet
        visible={visibleDialogName === 'date'}
        day={formatDate(Date.now(), 'YYYY-MM-DD')}
        onConfirm={toastShort}
        onCancel={closeDialog}
      />
    </Section>
  );
}

/**
 * A line of text that can be pressed. It reads the theme itself, so the callers pass just a label
 * and an action.
 */
function OpenButton({ label, onPress }: { label: ReactNode; onPress: () => void }) {
  const { textTheme } = useDynamicsContext().theme.theme;
  return (
    <Pressable accessibilityRole="button" onPress={onPress} style={{ paddingVertical: 6 }}>
      <Text style={textTheme.flatListItemTitle}>{label}</Text>
    </Pressable>
  );
}
