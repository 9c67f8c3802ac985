const { createHash } = require('node:crypto');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// The bundler writes the build's settings into the code, and must not take code with former ones from its cache.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
config.cacheVersion = createHash('sha256').update(JSON.stringify(settings.sort())).digest('hex');

// In development the bundler would read .env.local anew, and put it before the environment, where `npm run dev` names
// its cloud.
config.watcher.additionalExts = [];

// What browsers load in place of a phone's own code reader and fonts.
config.resolver.assetExts.push('wasm', 'woff2');

const resolveByDefault = config.resolver.resolveRequest;

// The charts need tslib's ES module: with its UMD file they fail as soon as one is drawn.
config.resolver.resolveRequest = (context, moduleName, platform) => {
  if (moduleName === 'tslib') {
    return { type: 'sourceFile', filePath: require.resolve('tslib/tslib.es6.js') };
  }
  return (resolveByDefault ?? context.resolveRequest)(context, moduleName, platform);
};

// A module runs when it is first used: at start that spares the phone most of the screens.
config.transformer.getTransformOptions = async () => ({
  transform: { experimentalImportSupport: true, inlineRequires: true },
});

module.exports = config;
