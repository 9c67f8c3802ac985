import { registerRootComponent } from 'expo';
import { createElement } from 'react';
import { Text } from 'react-native';

/** The smallest possible app with the same tools, as a reference for start-up times. */
registerRootComponent(() => createElement(Text, null, 'empty'));
