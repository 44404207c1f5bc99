/** A symbol such as "TSLA.nq" looks like a file to the development server, but its page is one of the app's. */
export default {
  '/chart/view/': { target: 'http://127.0.0.1', bypass: () => '/index.html' },
};
