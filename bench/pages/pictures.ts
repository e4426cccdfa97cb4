/**
 * Paints 30 single-coloured JPEG pictures up front and then answers every `fetch` of the page with
 * one of them in turn, after 80 ms.
 */
async function paint(hue: number): Promise<Blob> {
  const canvas = new OffscreenCanvas(96, 96);
  const context = canvas.getContext('2d')!;
  context.fillStyle = `hsl(${hue} 60% 60%)`;
  context.fillRect(0, 0, 96, 96);
  return canvas.convertToBlob({ type: 'image/jpeg' });
}

/** Replaces the service with one that has a picture of everyone. */
export async function servePictures(): Promise<void> {
  const pictures = await Promise.all(Array.from({ length: 30 }, (_, index) => paint(index * 12)));
  let answers = 0;
  globalThis.fetch = async () => {
    await new Promise((resolve) => setTimeout(resolve, 80));
    // Counts before choosing, so the first answer is picture 1, and picture 0 follows after 29.
    return new Response(pictures[(answers += 1) % pictures.length]);
  };
}
