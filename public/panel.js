// Renders the controls of the panel.

function createElement(name, properties = {}, ...children) {
  const element = Object.assign(document.createElement(name), properties);
  element.append(...children);
  return element;
}

/** Returns a function that reads a value and renders it if it has changed since the last call. */
function createUpdater(read, render) {
  let previousJson = null;
  return () => {
    const value = read();
    const json = JSON.stringify(value);
    if (json === previousJson) return;
    render(value, previousJson === null);
    previousJson = json;
  };
}

/** Creates the elements of a notice. A press on a button applies to the notice that the watch shows at that moment. */
function createNotice({ title, text, answers }, look) {
  const buttons = answers.map(({ label }, index) =>
    createElement('button', { textContent: label, onclick: () => look().notice?.answers[index]?.press() }),
  );
  return [
    createElement('strong', {}, title),
    createElement('span', {}, text),
    createElement('div', {}, ...buttons),
  ];
}

/**
 * Functions that create a control, by its `kind`. Each returns an element and, if the control can change by itself, a
 * function that updates it.
 */
const controlCreators = {
  button: ({ label, press }) => [createElement('button', { textContent: label, onclick: press })],

  choice({ label, options, current, choose }) {
    const select = createElement('select', { ariaLabel: label, onchange: () => choose(select.value) });
    // The current value may not be one of the options.
    const currentOption = createElement('option', { hidden: true });
    select.append(currentOption, ...options.map((option) => new Option(option)));
    const update = () => {
      const value = current();
      if (!options.includes(value)) Object.assign(currentOption, { value, text: value || 'choose' });
      select.value = value;
    };
    return [createElement('label', { className: 'choice' }, `${label} `, select), update];
  },

  note({ label, text }) {
    const row = createElement('p');
    return [row, createUpdater(text, (value) => (row.textContent = `${label}: ${value}`))];
  },

  list({ label, lines }) {
    const items = createElement('ul');
    const row = createElement(
      'div',
      { className: 'list' },
      createElement('h3', { textContent: label }),
      items,
    );
    const createLine = ({ text, isOn }, index) => {
      if (isOn === undefined) return createElement('li', {}, text);
      const checkbox = createElement('input', { type: 'checkbox', checked: isOn });
      checkbox.onchange = () => lines()[index].turn(checkbox.checked);
      return createElement('li', {}, createElement('label', {}, checkbox, text));
    };
    const render = (values, isFirst) => {
      row.hidden = !values;
      items.replaceChildren(...(values ?? []).map(createLine));
      if (values?.length === 0) items.append(createElement('li', { className: 'none' }, 'none'));
      if (!isFirst) highlightChange(row);
    };
    return [row, createUpdater(lines, render)];
  },

  watch({ look }) {
    const display = createElement('div');
    const face = createElement('div');
    const notice = createElement('div', { className: 'notice', role: 'status' });
    display.append(face, notice);
    const name = createElement('strong');
    const state = createElement('span');
    const render = (value) => {
      display.className = `display ${value.isRound ? 'round' : ''} ${value.isLit ? '' : 'off'}`;
      face.innerHTML = value.face;
      notice.hidden = !value.notice;
      notice.replaceChildren(...(value.notice ? createNotice(value.notice, look) : []));
      if (name.textContent !== value.name) watchSelectedAt = performance.now();
      name.textContent = value.name;
      state.textContent = value.state;
    };
    const body = createElement('div', { className: 'body' }, display);
    return [createElement('div', { className: 'watch' }, body, name, state), createUpdater(look, render)];
  },
};

let watchSelectedAt = 0;

/** Highlights a list after the watch has received a change, but not after another watch was selected. */
function highlightChange(row) {
  if (performance.now() - watchSelectedAt < 100) return;
  row.classList.remove('arrived');
  // Scroll only if the user has just used the app, and not after changes that the app makes by itself.
  const { userActivation } = document.querySelector('iframe').contentWindow.navigator;
  if (userActivation?.isActive) row.scrollIntoView({ block: 'nearest', behavior: 'smooth' });
  row.classList.add('arrived');
}

/** Renders each section in its column. Returns a function that updates all controls. */
export function renderPanel(sections) {
  const updates = [];
  const renderedSections = sections.map(({ title, controls, place }) => {
    const section = createElement('section', {}, createElement('h2', { textContent: title }));
    for (const control of controls) {
      const [element, update] = controlCreators[control.kind](control);
      section.append(element);
      if (update) updates.push(update);
    }
    return { place, section };
  });
  const getSections = (column) =>
    renderedSections.filter(({ place }) => place === column).map(({ section }) => section);
  document.getElementById('watch').replaceChildren(...getSections('watch'));
  document.getElementById('around').replaceChildren(...getSections('top'), ...getSections('around'));
  return () => {
    for (const update of updates) update();
  };
}
