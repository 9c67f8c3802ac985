import { act, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { Text } from '../Text';
import { DragHandle } from './DragHandle';
import { DragList } from './DragList';
import { DragModel } from './DragModel';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const onMove = jest.fn();

function Cards() {
  const [cards, setCards] = useState(['steps', 'sleep', 'stress', 'sports']);
  return (
    <DragList
      items={cards}
      keyOf={(card) => card}
      onMove={(order, from, to) => {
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

it('moves a row by keys, and reports it once when they are done', () => {
  render(<Cards />);
  const press = (...keys: string[]) => {
    for (const key of keys) fireEvent.keyDown(screen.getByRole('slider', { name: 'steps' }), { key });
  };
  press('ArrowDown', 'ArrowDown', 'ArrowUp', 'ArrowDown');
  expect(onMove).not.toHaveBeenCalled();
  act(() => jest.advanceTimersByTime(1000));
  expect(onMove.mock.calls).toEqual([[['sleep', 'stress', 'steps', 'sports'], 0, 2]]);
  press('ArrowDown', 'Escape');
  act(() => jest.advanceTimersByTime(1000));
  expect(onMove).toHaveBeenCalledTimes(1);
});

it('scrolls while a row is held at an edge, and counts the way scrolled', () => {
  let left = 200;
  const scrollBy = (distance: number) => {
    const scrolled = Math.min(distance, left);
    left -= scrolled;
    return scrolled;
  };
  const dropped = jest.fn();
  const model = new DragModel();
  const heights = () => Array<number>(20).fill(50);
  const surroundings = { scrollBy, measure: (take: (top: number, bottom: number) => void) => take(100, 700) };
  model.rows = { order: 'any', heights, onMove: dropped, surroundings };
  model.lift(2);
  model.drag(100, 690);
  jest.advanceTimersByTime(5000);
  model.drop();
  jest.advanceTimersByTime(5000);
  expect(dropped.mock.calls).toEqual([[2, 8]]);
});
