/*
 * Fills a slot with the picture, quality, stars and rank of an item and sends it along the given
 * points while it fades. The tween's end, hooked up in Init, returns the cell to a pool for its
 * next use.
 */
#include "hud/gains/pick_item_cell.h"
#include "ui/items/quality.h"

REGISTER(PickItemCell);

void PickItemCell::Init() {
  ReadManifest(ui);
  if (m_tween) m_tween->finished.AddOnce({this, &PickItemCell::OnTweenComplete});
}
void PickItemCell::Reset() {
  LoopViewPoolCell::Reset();
  SetPhoto(ui.photo, "");
  SetStar(0);
}
void PickItemCell::SetStar(int count) { ShowStars(ui.star, count); }

void PickItemCell::Execute(const std::string& sprite, int color, int stars, const std::vector<Vec2>& positions,
    const std::vector<float>& alphas, int rank) {
  FillSlot({ui.photo, ui.bg, ui.frame, {}, {}, ui.star}, {0, sprite, color, stars});
  SetRankNum(ui.rankText, rank);
  if (!m_tween) return;
  auto curve = [&](size_t which) { return which < m_itemAni.size() ? m_itemAni[which] : Curve(); };
  m_tween->Reset();
  m_tween->SetTweenPosition(positions, curve(0));
  m_tween->SetTweenAlpha(alphas, curve(1));
  m_tween->Play();
}
void PickItemCell::OnTweenComplete() {
  // A pool set in m_pool goes first; otherwise it is the cell's own.
  if (Ref<LoopViewPool> home = m_pool ? m_pool : pool) home->PutItem(node);
}
