interface Banner {
  slideIn(): void;
  slideOut(): void;
}

let banner: Banner | undefined;

/** The banner registers itself while it is mounted. */
export function registerBanner(mounted: Banner): () => void {
  banner = mounted;
  return () => {
    if (banner === mounted) banner = undefined;
  };
}

export const showNotification = (): void => banner?.slideIn();
export const dismissNotification = (): void => banner?.slideOut();
