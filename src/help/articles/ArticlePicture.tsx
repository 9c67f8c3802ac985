import { useEffect, useState } from 'react';
import { Image, type ImageStyle, type TextStyle } from 'react-native';
import { Text } from '../../app/widgets/Text';

interface ArticlePictureProps {
  url: string;
  /** Takes the place of a picture that doesn't come. */
  text: string;
  width?: number;
  style: ImageStyle & TextStyle;
  textStyle: TextStyle;
}

/** As wide as it is meant to be, or as there is room. */
export function ArticlePicture({ url, text, width, style, textStyle }: ArticlePictureProps) {
  const [size, setSize] = useState<{ width: number; height: number }>();
  useEffect(() => {
    Image.getSize(
      url,
      (ownWidth, height) => setSize({ width: ownWidth, height }),
      () => {},
    );
  }, [url]);
  if (!size) return text ? <Text style={[textStyle, style]}>{text}</Text> : null;
  const [maxWidth, aspectRatio] = [width ?? size.width, size.width / size.height];
  // Phones take the height from the width before that is cut.
  const look = { width: '100%', maxWidth, maxHeight: maxWidth / aspectRatio, aspectRatio } as const;
  return <Image source={{ uri: url }} accessibilityLabel={text} style={[look, style]} />;
}
