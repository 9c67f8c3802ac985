import { useEffect, useState } from 'react';
import { Image, type ImageStyle, type TextStyle } from 'react-native';
import { Text } from '../../app/widgets/Text';

interface ArticleImageProps {
  url: string;
  /** Alternative text, which is shown if the image can't be loaded. */
  altText: string;
  width?: number;
  style: ImageStyle & TextStyle;
  textStyle: TextStyle;
}

/** Shows an image in its intended width, or smaller if there isn't enough space. */
export function ArticleImage({ url, altText, width, style, textStyle }: ArticleImageProps) {
  const [originalSize, setOriginalSize] = useState<{ width: number; height: number }>();
  useEffect(() => {
    Image.getSize(
      url,
      (originalWidth, height) => setOriginalSize({ width: originalWidth, height }),
      () => {},
    );
  }, [url]);
  if (!originalSize) return altText ? <Text style={[textStyle, style]}>{altText}</Text> : null;
  const [maxWidth, aspectRatio] = [width ?? originalSize.width, originalSize.width / originalSize.height];
  // The maximum height is needed because phones calculate the height before they limit the width.
  const imageStyle = { width: '100%', maxWidth, maxHeight: maxWidth / aspectRatio, aspectRatio } as const;
  return <Image source={{ uri: url }} accessibilityLabel={altText} style={[imageStyle, style]} />;
}
