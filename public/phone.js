// Shows the app in a phone of its size, with the panel of sim/panel/panel.ts beside it.
import { drawPanel } from './panel.js';

const USUAL_HEIGHT = 844;
/** In a low window the phone is shorter, so that its texts stay readable; below this it gets smaller. */
const LEAST_HEIGHT = 700;
const FRAME = 24;
const MARGIN = 16;

const app = document.querySelector('iframe');
const wishes = new URLSearchParams(location.search);
const room = Math.min(USUAL_HEIGHT, Math.max(LEAST_HEIGHT, innerHeight - FRAME - MARGIN));
const width = Number(wishes.get('width') ?? 390);
const height = Number(wishes.get('height') ?? room);
app.style.width = `${width}px`;
app.style.height = `${height}px`;
app.src = `/?${new URLSearchParams({ ...Object.fromEntries(wishes), width, height })}`;

function fitWindow() {
  document.querySelector('#phone').style.zoom = Math.min(1, (innerHeight - MARGIN) / (height + FRAME));
}
addEventListener('resize', fitWindow);
fitWindow();

const clock = document.querySelector('#clock');

/** White, but on a light screen. */
function clockColour() {
  const { document: page } = app.contentWindow;
  for (let element = page.elementFromPoint(50, 10); element; element = element.parentElement) {
    const [red, green, blue, opacity = 1] = getComputedStyle(element)
      .backgroundColor.match(/[\d.]+/g)
      .map(Number);
    if (opacity > 0) return red + green + blue > 500 ? '#1b1b1d' : '#fff';
  }
  return '#1b1b1d';
}

let drawnSections;
let update = () => {};

// The app may load again, add sections late and change by itself.
setInterval(() => {
  const sections = app.contentWindow.simulationPanel;
  if (sections && sections !== drawnSections) update = drawPanel(sections);
  drawnSections = sections ?? drawnSections;
  update();
  clock.textContent = new app.contentWindow.Date().toTimeString().slice(0, 5);
  clock.style.color = clockColour();
}, 300);
