/**
 * The rules of the map library's style sheet that the app needs. The complete file would delay the app's first screen.
 */
const CSS_RULES = `
.maplibregl-map { overflow: hidden; position: relative; user-select: none; }
.maplibregl-canvas { left: 0; position: absolute; top: 0; }
.maplibregl-interactive { cursor: grab; }
.maplibregl-interactive:active { cursor: grabbing; }
.maplibregl-touch-drag-pan .maplibregl-canvas { touch-action: none; }
.maplibregl-marker { left: 0; pointer-events: none; position: absolute; top: 0; }
.maplibregl-ctrl-bottom-right { bottom: 0; position: absolute; right: 0; }
.maplibregl-ctrl-attrib { color: #5f5b55; font: 10px sans-serif; padding: 2px 5px; }
.maplibregl-ctrl-attrib summary, .maplibregl-attrib-empty { display: none; }
.maplibregl-ctrl-attrib a { color: inherit; }
`;

let styleElement: HTMLStyleElement | undefined;

export function addMapCss(): void {
  if (styleElement) return;
  styleElement = document.createElement('style');
  styleElement.textContent = CSS_RULES;
  document.head.append(styleElement);
}
