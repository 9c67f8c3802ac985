import { useState } from 'react';
import { ModalLayer } from '../../src/app/widgets/overlay/ModalLayer';
import { FirstTimePageView } from '../../src/home/guide/FirstTimePageView';

const searchParams = new URLSearchParams(window.location.search);

/** The first-run guide. "&page=0" to "&page=4" selects the page, and "&phone=ios" shows the wheels of an iPhone. */
export function GuideStory() {
  const [page, setPage] = useState(Number(searchParams.get('page') ?? 0));
  return (
    <ModalLayer visible style={{ alignItems: 'stretch' }}>
      <FirstTimePageView
        page={page}
        onSkipClick={() => setPage(0)}
        onLastClick={() => setPage(page - 1)}
        onNextClick={() => setPage((page + 1) % 5)}
      />
    </ModalLayer>
  );
}
