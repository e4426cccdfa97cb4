/*
 * Draws the extracted content of a page: a cover picture with the title on it, then one block for
 * each piece of text or picture. `SiteText` keeps how many blocks are drawn and raises that number
 * on demand, while `Block` decides how a single piece looks from its type and tag.
 */
import { memo, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { MediaView } from 'common-components/media/MediaView';
import { LongText, ViewMore } from 'common-components/richText/LongText';
import { BLACK_50, BLACK_80, TEXT_BLACK_PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { MARGIN_H_MEDIUM, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES, FONT_WEIGHT_500_STYLE } from 'common-components/theme/styles';
import { Gradient } from 'platform/effects';
import { MEDIA_TYPE_IMAGE } from 'zelto-app-base/model/domain';
import { lookUp } from 'zelto-app-base/model/lookUp';
import { isBlank } from 'zelto-app-base/model/text';
import type { SiteContent } from './siteFiles';
import type { LinkInfo } from './state';

/**
 * Without a cover picture the title isn't drawn here either, since it lies on top of the picture.
 * A ratio of 0 is passed on as undefined.
 */
function Cover({ info: { title, coverUrl, coverRatio } }: { info: LinkInfo }) {
  if (!coverUrl) return null;
  return (
    <View>
      <MediaView source={{ type: MEDIA_TYPE_IMAGE, url: coverUrl }} ratio={coverRatio || undefined} disabled />
      {isBlank(title) ? null : (
        <Gradient colors={['transparent', BLACK_50]} style={styles.shade}>
          <Text role="heading" aria-level={1} style={styles.title}>
            {title}
          </Text>
        </Gradient>
      )}
    </View>
  );
}

/**
 * Draws nothing for a piece it can't show: an unknown type, a picture without address or a blank
 * text.
 */
function Block({ type, tag, content, url, ratio }: SiteContent) {
  if (type === 'image' && url) {
    return <MediaView source={{ type: MEDIA_TYPE_IMAGE, url }} ratio={ratio || undefined} disabled style={styles.picture} />;
  }
  if (type !== 'text' || isBlank(content)) return null;
  // Level 2 places these headings below the title on the cover, which has level 1.
  const heading = tag === 'h2' ? ({ role: 'heading', 'aria-level': 2 } as const) : undefined;
  // The quotation marks are added before `LongText` gets the text, so they enclose the whole quote
  // and not each part. A tag without a style of its own looks like a paragraph.
  return (
    <LongText text={tag === 'blockquote' ? `"${content}"` : content} style={styles.text}>
      {(part, index) => (
        <Text key={index} {...heading} style={[styles.text, lookUp(TEXTS, tag) ?? TEXTS.p]}>
          {part}
        </Text>
      )}
    </LongText>
  );
}

interface SiteTextProps {
  info: LinkInfo;
  contents: readonly SiteContent[];
}

/** Enough for most pages. Drawing all blocks of the longest ones would take a phone minutes. */
const BLOCKS_AT_ONCE = 200;

/** Shows the text and pictures of a page in the style of the app. */
export const SiteText = memo(function SiteText({ info, contents }: SiteTextProps) {
  // With 450 blocks, 200 are drawn first, then 400. The next tap raises the count to 600, `slice`
  // returns all 450, and the button disappears. Blocks are only added at the end, so their index
  // can serve as key.
  const [count, setCount] = useState(BLOCKS_AT_ONCE);
  return (
    <View role="article" style={styles.page}>
      <Cover info={info} />
      {contents.slice(0, count).map((content, index) => (
        <Block key={index} {...content} />
      ))}
      {count < contents.length ? <ViewMore style={styles.text} onPress={() => setCount(count + BLOCKS_AT_ONCE)} /> : null}
    </View>
  );
});

/**
 * The keys are the tags that `Block` looks up. Renaming one silently turns its blocks into plain
 * paragraphs.
 */
const TEXTS = StyleSheet.create({
  p: { ...FLATTEN_STYLES.body1Text, lineHeight: 25 },
  '#text': { ...FLATTEN_STYLES.body2Text, lineHeight: 22 },
  h2: { ...FLATTEN_STYLES.h6Text, ...FONT_WEIGHT_500_STYLE, lineHeight: 27, marginTop: 3 * MARGIN_V },
  blockquote: { ...FLATTEN_STYLES.italic1Text, lineHeight: 25, color: TEXT_BLACK_SECONDARY },
  i: { ...FLATTEN_STYLES.italic2Text, lineHeight: 22 },
});

/**
 * `Block` lists `text` before the style of the tag, so the latter wins: an h2 gets a top margin of
 * three `MARGIN_V` instead of two.
 */
const styles = StyleSheet.create({
  page: { paddingBottom: 2 * MARGIN_V, backgroundColor: 'white' },
  shade: { ...StyleSheet.absoluteFill, justifyContent: 'flex-end', padding: MARGIN_H_MEDIUM },
  title: {
    ...FLATTEN_STYLES.h5Text,
    ...FONT_WEIGHT_500_STYLE,
    color: 'white',
    textAlign: 'center',
    // keeps the title readable on light pictures
    textShadowColor: BLACK_80,
    textShadowRadius: 8,
  },
  text: { marginTop: 2 * MARGIN_V, marginHorizontal: MARGIN_H_MEDIUM, color: TEXT_BLACK_PRIMARY },
  picture: { marginTop: 2 * MARGIN_V },
});
