import { Component, type ReactNode } from 'react'

interface Props {
  fallback: ReactNode
  children: ReactNode
}

/** Draws the fallback when its children can't be drawn, so that everything around them stays. */
export class FaultKeeper extends Component<Props, { isBroken: boolean }> {
  override state = { isBroken: false }

  static getDerivedStateFromError = () => ({ isBroken: true })

  /** Crash reports hear of it as of any other error. */
  override componentDidCatch(error: Error) {
    reportError(error)
  }

  /** New children get a try of their own. */
  override componentDidUpdate(former: Props, { isBroken }: { isBroken: boolean }) {
    if (isBroken && this.state.isBroken && former.children !== this.props.children)
      this.setState({ isBroken: false })
  }

  override render() {
    return this.state.isBroken ? this.props.fallback : this.props.children
  }
}
