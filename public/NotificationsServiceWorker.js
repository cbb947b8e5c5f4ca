// A browser shows a page's notifications through a worker. What to show is the page's business.
console.log('Starting Web Service Worker');

self.addEventListener('message', ({ data }) => console.log('[Service worker] postMessage received', data));

self.addEventListener('notificationclick', ({ notification }) => {
  console.log('[Service Worker] Notification click Received.');
  notification.close();
});
