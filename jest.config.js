// Tests read the same settings as a build, a developer's own ones among them: journeys open what was built.
const { env } = require('@expo/env').parseProjectEnv(__dirname, { mode: 'development', silent: true });
Object.assign(process.env, { ...env, ...process.env });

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
  'aedes(-.*)?',
];

/** A pattern for each: on Windows a brace right behind a folder counts as escaped. */
const testsIn = (...folders) => folders.map((folder) => `<rootDir>/${folder}/**/*.test.{ts,tsx}`);

const shared = {
  testPathIgnorePatterns: ['/node_modules/', '/dist/'],
  transformIgnorePatterns: [`/node_modules/(?!(${esModules.join('|')}))`],
};

const inNode = {
  ...shared,
  testEnvironment: 'node',
  // Code for Node.js keeps its own async functions, which the broker insists on.
  transform: {
    '\\.[jt]sx?$': ['babel-jest', { caller: { name: 'metro', platform: 'web', isServer: true } }],
  },
};

module.exports = {
  // Machines do other things as well.
  testTimeout: 30_000,
  // Each journey keeps a browser and a cloud busy beside its own process.
  maxWorkers: '50%',
  projects: [
    {
      ...shared,
      displayName: 'app',
      preset: 'jest-expo/web',
      setupFiles: ['<rootDir>/tools/testWindow.ts'],
      testMatch: testsIn('src', 'sim/phone', 'sim/watch'),
    },
    {
      ...inNode,
      displayName: 'server',
      testMatch: testsIn('sim/cloud', 'tools'),
    },
    {
      ...inNode,
      displayName: 'journeys',
      testMatch: ['<rootDir>/e2e/*.test.ts'],
      globalSetup: '<rootDir>/e2e/prepare.ts',
      setupFilesAfterEnv: ['<rootDir>/e2e/setUp.ts'],
    },
    {
      ...inNode,
      displayName: 'phones',
      testMatch: ['<rootDir>/e2e/phones/*.test.ts'],
      globalSetup: '<rootDir>/e2e/phones/prepare.ts',
      setupFilesAfterEnv: ['<rootDir>/e2e/setUp.ts'],
    },
  ],
};
