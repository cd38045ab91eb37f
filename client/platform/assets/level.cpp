/*
 * Builds levels root by root within a time budget per frame. Load queues a request, OnUpdate works
 * on the front of the queue, and Advance makes one root per call until the level is done or has
 * failed. Finished levels move on to the loaded list. Unload and LoadEmpty can cut this short;
 * they mark unfinished levels as failed, so that whoever waits for one sees an end.
 */
#include "platform/assets/level.h"

#include <algorithm>

#include "platform/assets/kinds.h"
#include "platform/device/frame_time.h"
#include "platform/device/wall_clock.h"

REGISTER(Level);
REGISTER(Levels);

static constexpr double timeForNodes = 0.006;  // seconds per frame; at least one root node is made

void Level::Load(std::string data) {
  MsgReader in(data);
  Read(in, roots);
  for (const NodeData& root : roots) FindNeeded(root, needed_);
}

float LevelLoading::Progress() const {
  // Reading is the first half, but shows as 0 until it ends. With 1 of 4 roots made, the result is
  // 0.5 + 0.5 * 0.25 = 0.625. An empty level never divides by its count of 0, because it is done
  // as soon as that is set.
  return IsDone() ? 1 : request_->IsDone() ? 0.5f + 0.5f * float(made_) / float(count_) : 0;
}

Ref<LevelLoading> Levels::Load(const Ref<Bundle>& bundle, const std::string& name, bool additive) {
  Ref<LevelLoading> loading = New<LevelLoading>();
  loading->name_ = name;
  loading->additive_ = additive;
  loading->request_ = bundle->LoadAsync<Level>(name);
  Instance()->waiting_.push_back(loading);
  return loading;
}

void Levels::OnUpdate() {
  // While FrameTime::stands is set, the budget doesn't count: the loop goes on until the queue is
  // empty or its front is still being read.
  for (Stopwatch time; !waiting_.empty() && (FrameTime::stands || time.Seconds() < timeForNodes);) {
    Ref<LevelLoading> first = waiting_.front();
    // Levels further back wait even if they have been read already, which keeps the order of the
    // calls to Load.
    if (!first->request_->IsDone()) return;
    Advance(*first);
    if (!first->IsDone()) continue;
    std::erase(waiting_, first);
    if (!first->HasFailed()) loaded_.push_back(first);
  }
}

void Levels::Advance(LevelLoading& loading) {  // makes one root node
  Ref<Level> level = loading.request_->Result().As<Level>();
  if (!level) {
    loading.state_ = LevelLoading::State::Failed;
    return;
  }
  // Comes after the check for a failed read, so a level that can't be read leaves the old ones in
  // place. made_ is 0 only before the first root, so this happens once per level.
  if (loading.made_ == 0 && !loading.additive_) DestroyAll();
  loading.count_ = level->roots.size();
  if (loading.made_ < loading.count_) loading.roots_.push_back(New<Template>(level->roots[loading.made_++])->Copy());
  // An empty level arrives here with 0 of 0 and is done at once. The second test keeps a level
  // that has already failed from turning into a finished one.
  if (loading.made_ == loading.count_ && !loading.IsDone()) loading.state_ = LevelLoading::State::Done;
}

void Levels::DestroyAll() {
  loaded_.clear();
  Scene::DestroyLevel();
}

void Levels::LoadEmpty() {
  for (auto& loading : std::exchange(Instance()->waiting_, {})) loading->state_ = LevelLoading::State::Failed;
  Instance()->DestroyAll();
}

void Levels::Unload(std::string_view name) {
  // Finished levels are searched first, so of two with the same name the loaded one goes before
  // the waiting one. One call removes one level.
  for (auto* list : {&Instance()->loaded_, &Instance()->waiting_}) {
    auto it = std::ranges::find(*list, name, [](auto& level) { return std::string_view(level->name_); });
    if (it == list->end()) continue;
    Ref<LevelLoading> level = *it;
    list->erase(it);
    if (!level->IsDone()) level->state_ = LevelLoading::State::Failed;
    for (auto& root : std::exchange(level->roots_, {})) Scene::Destroy(root);
    return;
  }
}

bool Levels::IsLoaded(std::string_view name) {
  return std::ranges::any_of(Instance()->loaded_, [&](auto& level) { return level->name_ == name; });
}
