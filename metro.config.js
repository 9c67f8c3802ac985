const { createHash } = require('node:crypto');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// The bundler inserts the build's settings into the code, so don't use cached code with other settings.
const buildSettings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
config.cacheVersion = createHash('sha256').update(JSON.stringify(buildSettings.sort())).digest('hex');

// Don't watch the .env files. In development, the bundler would read them again, and replace the cloud's host that
// `npm run dev` has set in the environment.
config.watcher.additionalExts = [];

// Browsers need these files instead of a phone's own code scanner and fonts.
config.resolver.assetExts.push('wasm', 'woff2');

const defaultResolveRequest = config.resolver.resolveRequest;

// The charts need tslib's ES module. With its UMD file, they fail when a chart is rendered.
config.resolver.resolveRequest = (context, moduleName, platform) => {
  if (moduleName === 'tslib') {
    return { type: 'sourceFile', filePath: require.resolve('tslib/tslib.es6.js') };
  }
  return (defaultResolveRequest ?? context.resolveRequest)(context, moduleName, platform);
};

// Run each module when it is first used. That way, the phone doesn't have to load most screens at the start.
config.transformer.getTransformOptions = async () => ({
  transform: { experimentalImportSupport: true, inlineRequires: true },
});

module.exports = config;
