import { registerRootComponent } from 'expo';
import { createElement } from 'react';
import { Text } from 'react-native';

/** The least that an app of this toolchain can be. Start-up times are measured against it. */
registerRootComponent(() => createElement(Text, null, 'empty'));
