/** Routes whose screens are not built yet. A screen that is built declares its own params. */
declare module '../app/navigation/types' {
  interface Routes {
    unit: object;
    languageSelect: object;
  }
}

export {};
