/*
 * Shows a text and moves and fades it with a tween, whose end gives the cell back to its pool.
 */
#include "hud/fight/xp_cell.h"

REGISTER(XPCell);
REGISTER(ExpItemCell);

void XPCell::Init() {
  ReadManifest(manifest);
  if (m_tween) m_tween->finished.AddOnce({this, &XPCell::OnTweenComplete});
}
void XPCell::Reset() {
  LoopViewPoolCell::Reset();
  SetText(manifest.label, "");
}
void XPCell::Execute(const std::string& text, const std::vector<Vec2>& positions, const std::vector<float>& alphas) {
  SetText(manifest.label, text);
  if (!m_tween) return;
  // A curve missing from the layout's list is replaced by a default one.
  auto curve = [&](size_t which) { return which < m_ExpAni.size() ? m_ExpAni[which] : Curve(); };
  m_tween->Reset();
  m_tween->SetTweenPosition(positions, curve(0));
  m_tween->SetTweenAlpha(alphas, curve(1));
  m_tween->Play();
}
