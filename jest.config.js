// Use the same settings as a build, including the developer's local ones, because the end-to-end tests open that build.
const { env } = require('@expo/env').parseProjectEnv(__dirname, { mode: 'development', silent: true });
Object.assign(process.env, { ...env, ...process.env });

// Many containers set NODE_ENV to "production". React then lacks the function that component tests need.
process.env.NODE_ENV = 'test';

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

/** Returns one pattern for each folder, because braces right after a folder don't work on Windows. */
const createTestPatterns = (...folders) => folders.map((folder) => `<rootDir>/${folder}/**/*.test.{ts,tsx}`);

const sharedOptions = {
  testPathIgnorePatterns: ['/node_modules/', '/dist/'],
  // With `--watch`, Jest fails if the running local cloud deletes a temporary file.
  watchPathIgnorePatterns: ['<rootDir>/.data'],
  transformIgnorePatterns: [`/node_modules/(?!(${esModules.join('|')}))`],
};

const nodeOptions = {
  ...sharedOptions,
  testEnvironment: 'node',
  // Keep native async functions in code for Node.js, because the MQTT broker requires them.
  transform: {
    '\\.[jt]sx?$': ['babel-jest', { caller: { name: 'metro', platform: 'web', isServer: true } }],
  },
};

module.exports = {
  // The machine may be busy.
  testTimeout: 30_000,
  // Each end-to-end test also runs a browser and a cloud.
  maxWorkers: '50%',
  projects: [
    {
      ...sharedOptions,
      displayName: 'app',
      preset: 'jest-expo/web',
      setupFiles: ['<rootDir>/tools/testWindow.ts'],
      setupFilesAfterEnv: ['<rootDir>/tools/testReset.ts'],
      testMatch: createTestPatterns('src', 'sim/phone', 'sim/watch'),
    },
    {
      ...nodeOptions,
      displayName: 'server',
      setupFilesAfterEnv: ['<rootDir>/tools/testReset.ts'],
      testMatch: createTestPatterns('sim/cloud', 'tools'),
    },
    {
      ...nodeOptions,
      displayName: 'journeys',
      testMatch: ['<rootDir>/e2e/*.test.ts'],
      globalSetup: '<rootDir>/e2e/prepare.ts',
      setupFilesAfterEnv: ['<rootDir>/e2e/setUp.ts'],
    },
    {
      ...nodeOptions,
      displayName: 'phones',
      testMatch: ['<rootDir>/e2e/phones/*.test.ts'],
      globalSetup: '<rootDir>/e2e/phones/prepare.ts',
      setupFilesAfterEnv: ['<rootDir>/e2e/setUp.ts'],
    },
  ],
};
