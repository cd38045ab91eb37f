/*
 * Draws a camera on request, and scales a widget's nodes by the screen's shape, from sizes noted
 * at creation.
 */
#include "figures/ui_model_camera.h"

#include "core/config/parse_util.h"
#include "tables/bosses.h"
#include "tables/scene_kind.h"

REGISTER(UIModelCamera);
REGISTER(UIModelScale);

void UIModelCamera::Draw() {
  constexpr int deltaTime = 3;
  // The counter moves only while updateDelta is false: requests 1 and 2 return here, the third
  // draws and counting restarts.
  if (!updateDelta && ++requests_ < deltaTime) return;
  requests_ = 0;
  if (cam) cam->Render();
}

void UIModelCamera::SetCamera(int boss) {
  if (IsFBScene()) return;
  auto row = ConfigManager::Get<BossCloneLoader>()->GetConfigForModel(boss);
  node->SetLocalPosition(row ? ConfigParseUtil::ParseVec3(row->Position, ',') : defaultPosition);
}

void UIModelScale::OnCreate() {
  auto record = [this](auto& self, Node& at) -> void {
    list_.push_back({&at, at.LocalScale()});
    for (auto& child : at.Children()) self(self, *child);
  };
  record(record, *node);
}
void UIModelScale::OnFirstFrame() {
  const GraphicsDevice& screen = GraphicsDevice::Current();
  // With the default design, a 1024 by 768 screen gives 1.333 / 1.778 = 0.75; wider screens are
  // capped at 1.
  const float design = designWidth / designHeight, actual = float(screen.Width()) / float(screen.Height());
  for (auto& [transform, beginScale] : list_)
    if (transform) transform->SetLocalScale(beginScale * std::min(1.0f, actual / design));
}
