// Shows the app in a phone of its size, with the panel of sim/panel/panel.ts beside it.

const app = document.querySelector('iframe');
const panel = document.querySelector('#panel');
const wishes = new URLSearchParams(location.search);
const width = Number(wishes.get('width') ?? 390);
const height = Number(wishes.get('height') ?? 844);
app.style.width = `${width}px`;
app.style.height = `${height}px`;
app.src = `/${location.search}`;

function fitWindow() {
  document.querySelector('#phone').style.zoom = Math.min(1, (innerHeight - 16) / (height + 24));
}
addEventListener('resize', fitWindow);
fitWindow();

const draw = {
  button({ label, press }) {
    const button = document.createElement('button');
    button.textContent = label;
    button.onclick = press;
    return [button];
  },
  choice({ label, options, current, choose }) {
    const row = document.createElement('label');
    const select = document.createElement('select');
    select.append(...options.map((option) => new Option(option)));
    select.onchange = () => choose(select.value);
    row.append(`${label} `, select);
    return [row, () => (select.value = current())];
  },
  note({ label, text }) {
    const row = document.createElement('p');
    return [row, () => (row.textContent = `${label}: ${text()}`)];
  },
};

let drawnSections;
let updates = [];

function drawPanel(sections) {
  updates = [];
  panel.replaceChildren();
  for (const { title, controls } of sections) {
    const heading = document.createElement('h2');
    heading.textContent = title;
    panel.append(heading);
    for (const control of controls) {
      const [element, update] = draw[control.kind](control);
      panel.append(element);
      if (update) updates.push(update);
    }
  }
}

// The app may load again, add sections late and change by itself.
setInterval(() => {
  const sections = app.contentWindow.simulationPanel;
  if (sections && sections !== drawnSections) drawPanel(sections);
  drawnSections = sections ?? drawnSections;
  for (const update of updates) update();
  document.querySelector('#clock').textContent = new app.contentWindow.Date().toTimeString().slice(0, 5);
}, 300);
