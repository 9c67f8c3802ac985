const transformed = [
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

module.exports = {
  preset: 'jest-expo/web',
  testPathIgnorePatterns: ['/node_modules/', '/dist/', '/e2e/'],
  transformIgnorePatterns: [`/node_modules/(?!(${transformed.join('|')}))`],
};
