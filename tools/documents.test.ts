/*
 * Checks that the Markdown documents in the project folder, and in sim and tools with their
 * subfolders, match the project. The list is read while this module loads, because it.each needs
 * it to define one test per document. Each test collects quoted paths and link targets from the
 * text, then looks them up on disk.
 */
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { projectFolder } from './buildApp';

const findDocuments = (folder: string, recursive: boolean) =>
  readdirSync(join(projectFolder, folder), { recursive, encoding: 'utf8' })
    .filter((path) => path.endsWith('.md'))
    .map((path) => join(folder, path));

/**
 * The project folder is not searched recursively, since that would also pick up the documents
 * inside node_modules.
 */
const documents = [
  ...findDocuments('.', false),
  ...findDocuments('sim', true),
  ...findDocuments('tools', true),
];

const readText = (path: string) => readFileSync(join(projectFolder, path), 'utf8');

/** Whether a document has a heading with this anchor, in the form that web pages of repositories use. */
const hasAnchor = (document: string, anchor: string) =>
  [...readText(document).matchAll(/^#+ (.*)$/gm)].some(
    ([, heading = '']) =>
      heading
        .toLowerCase()
        .replace(/[^\w -]/g, '')
        .replaceAll(' ', '-') === anchor,
  );

it.each(['npm ci && npm start', 'npm ci && npm test'])('README.md has the command "%s"', (command) => {
  // On a new machine, the other commands fail until `npm ci` has installed the packages.
  expect(readText('README.md')).toContain(command);
});

it.each(documents)('%s refers only to files and headings that exist', (document) => {
  const text = readText(document);
  const paths = [...text.matchAll(/`((?:src|sim|res|public|e2e|tools)\/[\w./-]*)/g)].map(
    ([, path = '']) => path,
  );
  const missingPaths = paths.filter((path) => !existsSync(join(projectFolder, path)));

  const links = [...text.matchAll(/\]\((?!https?:)([^)]+)\)/g)].map(([, link = '']) => link);
  const brokenLinks = links.filter((link) => {
    // A link such as #setup has an empty path and means the document itself. Without a # the
    // anchor is undefined and only the file has to exist.
    const [path, anchor] = link.split('#');
    const target = path ? join(dirname(document), path) : document;
    // The file is tested first, because hasAnchor reads it and would throw if it were missing.
    return !existsSync(join(projectFolder, target)) || (anchor !== undefined && !hasAnchor(target, anchor));
  });
  expect([...missingPaths, ...brokenLinks]).toEqual([]);
});
