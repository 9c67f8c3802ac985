import { act, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { Text } from '../Text';
import { DragHandle } from './DragHandle';
import { DragList } from './DragList';
import { DragModel } from './DragModel';

beforeEach(() => jest.useFakeTimers());

const onMove = jest.fn();

function TestList() {
  const [cards, setCards] = useState(['steps', 'sleep', 'stress', 'sports']);
  return (
    <DragList
      items={cards}
      getKey={(card) => card}
      onMove={(order, from, to) => {
        // The new order has to be shown at once, as `DragList` requires of its callers.
        setCards(order);
        onMove(order, from, to);
      }}
      renderItem={(card) => (
        <Text>
          {card}
          <DragHandle label={card} />
        </Text>
      )}
    />
  );
}

it('moves a row with the keyboard, and reports the move once after the last key', () => {
  render(<TestList />);
  const pressKeys = (...keys: string[]) => {
    for (const key of keys) fireEvent.keyDown(screen.getByRole('slider', { name: 'steps' }), { key });
  };
  // The target goes 1, 2, 1, 2, and each key restarts the 800 ms until the drop.
  pressKeys('ArrowDown', 'ArrowDown', 'ArrowUp', 'ArrowDown');
  expect(onMove).not.toHaveBeenCalled();
  act(() => jest.advanceTimersByTime(1000));
  expect(onMove.mock.calls).toEqual([[['sleep', 'stress', 'steps', 'sports'], 0, 2]]);
  pressKeys('ArrowDown', 'Escape');
  act(() => jest.advanceTimersByTime(1000));
  expect(onMove).toHaveBeenCalledTimes(1);
});

it('scrolls while a row is held at an edge, and adds the scrolled distance to the move', () => {
  // The parent can scroll only 200 further and returns what it really scrolled, so the model can't
  // count more than that.
  let remainingDistance = 200;
  const scrollBy = (distance: number) => {
    const scrolledDistance = Math.min(distance, remainingDistance);
    remainingDistance -= scrolledDistance;
    return scrolledDistance;
  };
  const onRowMoved = jest.fn();
  const model = new DragModel();
  const getHeights = () => Array<number>(20).fill(50);
  const scrollParent = {
    scrollBy,
    measureVisibleArea: (onMeasured: (top: number, bottom: number) => void) => onMeasured(100, 700),
  };
  model.listInfo = { orderKey: 'any', getHeights, onMove: onRowMoved, scrollParent };
  model.startDrag(2);
  // At 690 the finger is 70 inside the lower zone of 80, which gives a speed of 12 per tick. The
  // total is 100 + 200 = 300, or six rows of 50: from 2 to 8.
  model.updateDrag(100, 690);
  jest.advanceTimersByTime(5000);
  model.dropRow();
  jest.advanceTimersByTime(5000);
  expect(onRowMoved.mock.calls).toEqual([[2, 8]]);
});
