import { useEffect, useState } from 'react';
import { Image, type ImageStyle, type TextStyle } from 'react-native';
import { Text } from '../../app/widgets/Text';

interface ArticleImageProps {
  url: string;
  /** Takes the place of a picture that doesn't come. */
  text: string;
  width?: number;
  style: ImageStyle & TextStyle;
  textStyle: TextStyle;
}

/** As wide as it is meant to be, or as there is room. */
export function ArticleImage({ url, text, width, style, textStyle }: ArticleImageProps) {
  const [originalSize, setOriginalSize] = useState<{ width: number; height: number }>();
  useEffect(() => {
    Image.getSize(
      url,
      (originalWidth, height) => setOriginalSize({ width: originalWidth, height }),
      () => {},
    );
  }, [url]);
  if (!originalSize) return text ? <Text style={[textStyle, style]}>{text}</Text> : null;
  const [maxWidth, aspectRatio] = [width ?? originalSize.width, originalSize.width / originalSize.height];
  // Phones take the height from the width before that is cut.
  const imageStyle = { width: '100%', maxWidth, maxHeight: maxWidth / aspectRatio, aspectRatio } as const;
  return <Image source={{ uri: url }} accessibilityLabel={text} style={[imageStyle, style]} />;
}
