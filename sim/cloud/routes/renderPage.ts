/**
 * Returns a simple web page. It follows the theme of the phone, or that of the app, which adds "#light" or "#dark" to
 * the URL. `title` and `body` are inserted as HTML, so they must not contain user input.
 */
export function renderPage(title: string, body: string): string {
  return `<!doctype html>
<html lang="en" id="dark">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${title}</title>
<style>
  :root { color-scheme: light dark; }
  :root:target { color-scheme: dark; }
  :root:has(#light:target) { color-scheme: light; }
  body { font: 16px/1.5 system-ui, sans-serif; max-width: 40rem; margin: 2rem auto; padding: 0 1.25rem; }
  h1 { font-size: 1.5rem; } h2 { font-size: 1.1rem; margin-top: 2rem; }
  label { display: block; margin: 1rem 0; }
  input { display: block; width: 100%; box-sizing: border-box; padding: .75rem; font: inherit; }
  button { padding: .75rem 2rem; font: inherit; }
</style>
</head>
<body id="light">
<h1>${title}</h1>
${body}
</body>
</html>`;
}
