// Tests read the same settings as a build.
require('@expo/env').load(__dirname, { silent: true });

const esModules = [
  '((jest-)?react-native|@react-native(-community)?)',
  'expo(nent)?',
  '@expo(nent)?/.*',
  '@react-navigation/.*',
  '@wuba/.*',
  'echarts',
  'zrender',
  '@noble/.*',
  'tslib',
];

const shared = {
  testPathIgnorePatterns: ['/node_modules/', '/dist/'],
  transformIgnorePatterns: [`/node_modules/(?!(${esModules.join('|')}))`],
};

module.exports = {
  projects: [
    {
      ...shared,
      displayName: 'app',
      preset: 'jest-expo/web',
      testMatch: ['<rootDir>/{src,sim/phone,sim/watch}/**/*.test.{ts,tsx}'],
    },
    {
      ...shared,
      displayName: 'server',
      testEnvironment: 'node',
      testMatch: ['<rootDir>/{sim/cloud,tools}/**/*.test.ts'],
    },
  ],
};
