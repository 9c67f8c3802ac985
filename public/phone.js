// Shows the app in a phone frame, with the panel of sim/panel/panel.ts next to it.
import { renderPanel } from './panel.js';

const DEFAULT_HEIGHT = 844;
/** In a low window, the phone gets shorter, so that its texts stay readable. Below this height, it is scaled down. */
const MIN_HEIGHT = 700;
const FRAME = 24;
const MARGIN = 16;

const app = document.querySelector('iframe');
const urlParams = new URLSearchParams(location.search);
const availableHeight = Math.min(DEFAULT_HEIGHT, Math.max(MIN_HEIGHT, innerHeight - FRAME - MARGIN));
const width = Number(urlParams.get('width') ?? 390);
const height = Number(urlParams.get('height') ?? availableHeight);
app.style.width = `${width}px`;
app.style.height = `${height}px`;
app.src = `/?${new URLSearchParams({ ...Object.fromEntries(urlParams), width, height })}`;

function scalePhone() {
  document.querySelector('#phone').style.zoom = Math.min(1, (innerHeight - MARGIN) / (height + FRAME));
}
addEventListener('resize', scalePhone);
scalePhone();

const clock = document.querySelector('#clock');

/** Returns a colour for the clock that is readable on the current screen. */
function getClockColor() {
  const { document: page } = app.contentWindow;
  for (let element = page.elementFromPoint(50, 10); element; element = element.parentElement) {
    const [red, green, blue, opacity = 1] = getComputedStyle(element)
      .backgroundColor.match(/[\d.]+/g)
      .map(Number);
    if (opacity > 0) return red + green + blue > 500 ? '#1b1b1d' : '#fff';
  }
  return '#1b1b1d';
}

let renderedSections;
let update = () => {};

// The app may reload, add sections later, and change by itself.
setInterval(() => {
  const sections = app.contentWindow.simulationPanel;
  if (sections && sections !== renderedSections) update = renderPanel(sections);
  renderedSections = sections ?? renderedSections;
  update();
  clock.textContent = new app.contentWindow.Date().toTimeString().slice(0, 5);
  clock.style.color = getClockColor();
}, 300);
