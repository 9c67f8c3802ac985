/** Routes whose screens are not built yet. A screen that is built declares its own params. */
declare module '../app/navigation/types' {
  interface Routes {
    backgroundProtectionScreen: object;
    unit: object;
    languageSelect: object;
    alarmListScreen: object;
    worldClockScreen: object;
    taskRemindersScreen: object;
    createNewAlarmScreen: object;
    addNewTaskReminderScreen: object;
    permissionListScreen: object;
    addWorldClockScreen: object;
    healthConnect: object;
    widgetsScreen: object;
    syncWithThirdPartyScreen: object;
    stravaAuthorScreen: object;
  }
}

export {};
