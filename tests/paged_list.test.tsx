import { useEffect, useRef, useState } from 'react'
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { PagedList } from '../src/common/custom_widgets/paged_list'
import { PagedBloc } from '../src/core/bloc/paged_bloc'
import { navigator } from '../src/core/navigation/navigator'
import { openApp } from './open_app'

class Rows extends PagedBloc<{ id: number }> {
  protected readonly pageSize = 10

  protected async fetchPage(page: number) {
    return { rows: Array.from({ length: 10 }, (_, row) => ({ id: page * 10 + row })), isLast: page === 99 }
  }
}

/** A page that scrolls as a whole: something that unfolds, and a thousand rows below. */
function Page() {
  const [rows] = useState(() => new Rows())
  const [isUnfolded, setUnfolded] = useState(false)
  const scroller = useRef<HTMLDivElement>(null)
  useEffect(() => rows.start(), [rows])
  return (
    <div ref={scroller} data-testid="page" style={{ height: '100%', overflowY: 'auto' }}>
      <header style={{ height: isUnfolded ? 900 : 200 }}>
        <button type="button" onClick={() => setUnfolded(true)}>
          Unfold
        </button>
      </header>
      <PagedList bloc={rows} label="Rows" scroller={scroller} isInPage loader="" empty="">
        {({ id }) => (
          <article key={id} style={{ height: 50 }}>
            <button type="button">{`Row ${id}`}</button>
          </article>
        )}
      </PagedList>
    </div>
  )
}

test('rows in a page that scrolls as a whole are drawn where they are seen, also when what is above unfolds', async () => {
  await openApp('/')
  navigator.push(<Page />)
  const row = (id: number) => page.getByRole('button', { name: `Row ${id}`, exact: true })
  await expect.element(row(0)).toBeInViewport()
  const scroller = page.getByTestId('page').element()
  await page.getByRole('button', { name: 'Unfold' }).click()
  for (let loaded = 0; loaded < 1000; loaded += 10) {
    scroller.scrollTo({ top: scroller.scrollHeight })
    await expect
      .poll(() => scroller.scrollHeight)
      .toBeGreaterThanOrEqual(900 + 50 * Math.min(1000, loaded + 20))
  }
  scroller.scrollTo({ top: 900 + 500 * 50 })
  await expect.element(row(500)).toBeInViewport()
  expect(page.getByRole('article').elements().length).toBeLessThan(60)
  await row(500).click()
  await userEvent.keyboard('{ArrowDown}')
  await expect.element(row(501)).toHaveFocus()
  await expect.element(row(501)).toBeInViewport()
})
