// Opens the page when the user taps a notification. If no page is open, the notification is stored in the cache for the
// one that starts.
self.addEventListener('notificationclick', (event) => {
  const { tag, data } = event.notification;
  const opened = { notificationId: tag, data: data.data };

  async function openPage() {
    const pages = await self.clients.matchAll({ type: 'window', includeUncontrolled: true });
    const page = pages.find((each) => each.url.startsWith(data.page));
    if (page) {
      page.postMessage({ opened });
      await page.focus();
    } else {
      const cache = await caches.open('opened-notification');
      await cache.put(data.page, new Response(JSON.stringify(opened)));
      await self.clients.openWindow(data.page);
    }
  }

  event.notification.close();
  event.waitUntil(openPage());
});
