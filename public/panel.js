// Draws the panel's controls. Each gives its element and, where it can change by itself, how to bring it up to date.

function make(name, properties = {}, ...children) {
  const element = Object.assign(document.createElement(name), properties);
  element.append(...children);
  return element;
}

/** Calls `draw` only with values that differ from the last ones. */
function onChange(read, draw) {
  let last = null;
  return () => {
    const value = read();
    const text = JSON.stringify(value);
    if (text === last) return;
    draw(value, last === null);
    last = text;
  };
}

/** Who answers a moment later means the notice of that moment. */
function drawNotice({ title, text, answers }, look) {
  const buttons = answers.map(({ label }, index) =>
    make('button', { textContent: label, onclick: () => look().notice?.answers[index]?.press() }),
  );
  return [make('strong', {}, title), make('span', {}, text), make('div', {}, ...buttons)];
}

const controls = {
  button: ({ label, press }) => [make('button', { textContent: label, onclick: press })],

  choice({ label, options, current, choose }) {
    const select = make('select', { ariaLabel: label, onchange: () => choose(select.value) });
    // What is true now need not be something to choose.
    const other = make('option', { hidden: true });
    select.append(other, ...options.map((option) => new Option(option)));
    const update = () => {
      const value = current();
      if (!options.includes(value)) Object.assign(other, { value, text: value || 'choose' });
      select.value = value;
    };
    return [make('label', { className: 'choice' }, `${label} `, select), update];
  },

  note({ label, text }) {
    const row = make('p');
    return [row, onChange(text, (value) => (row.textContent = `${label}: ${value}`))];
  },

  list({ label, lines }) {
    const items = make('ul');
    const row = make('div', { className: 'list' }, make('h3', { textContent: label }), items);
    const drawLine = ({ text, isOn }, index) => {
      if (isOn === undefined) return make('li', {}, text);
      const box = make('input', { type: 'checkbox', checked: isOn });
      box.onchange = () => lines()[index].turn(box.checked);
      return make('li', {}, make('label', {}, box, text));
    };
    const draw = (values, isFirst) => {
      row.hidden = !values;
      items.replaceChildren(...(values ?? []).map(drawLine));
      if (values?.length === 0) items.append(make('li', { className: 'none' }, 'none'));
      if (!isFirst) showArrival(row);
    };
    return [row, onChange(lines, draw)];
  },

  watch({ look }) {
    const display = make('div');
    const face = make('div');
    const notice = make('div', { className: 'notice', role: 'status' });
    display.append(face, notice);
    const name = make('strong');
    const state = make('span');
    const draw = (value) => {
      display.className = `display ${value.isRound ? 'round' : ''} ${value.isLit ? '' : 'off'}`;
      face.innerHTML = value.face;
      notice.hidden = !value.notice;
      notice.replaceChildren(...(value.notice ? drawNotice(value.notice, look) : []));
      if (name.textContent !== value.name) watchChangedAt = performance.now();
      name.textContent = value.name;
      state.textContent = value.state;
    };
    const body = make('div', { className: 'body' }, display);
    return [make('div', { className: 'watch' }, body, name, state), onChange(look, draw)];
  },
};

let watchChangedAt = 0;

/** A setting has reached the watch: nobody should have to look for it. Another watch is no news. */
function showArrival(row) {
  if (performance.now() - watchChangedAt < 100) return;
  row.classList.remove('arrived');
  // What the app does by itself moves nothing under the reader's eyes.
  const { userActivation } = document.querySelector('iframe').contentWindow.navigator;
  if (userActivation?.isActive) row.scrollIntoView({ block: 'nearest', behavior: 'smooth' });
  row.classList.add('arrived');
}

/** Draws every section into its column, and gives what keeps them up to date. */
export function drawPanel(sections) {
  const updates = [];
  const drawn = sections.map(({ title, controls: wanted, place }) => {
    const section = make('section', {}, make('h2', { textContent: title }));
    for (const control of wanted) {
      const [element, update] = controls[control.kind](control);
      section.append(element);
      if (update) updates.push(update);
    }
    return { place, section };
  });
  const at = (wanted) => drawn.filter(({ place }) => place === wanted).map(({ section }) => section);
  document.getElementById('watch').replaceChildren(...at('watch'));
  document.getElementById('around').replaceChildren(...at('top'), ...at('around'));
  return () => {
    for (const update of updates) update();
  };
}
