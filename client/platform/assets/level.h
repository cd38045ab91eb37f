#pragma once
#include "platform/assets/bundle.h"
#include "platform/scene/manager.h"
#include "platform/scene/template.h"

// A piece of the world that comes and goes as a whole. All it has is components on its nodes, its
// light and its navigation mesh too.
class Level : public Asset {
 public:
  std::vector<NodeData> roots;
  void Load(std::string_view data) override;  // a list of NodeData

 private:
  std::vector<Ref<Asset>> needed_;  // what its fields name
};

// A level on its way into the scene. Done once all its nodes stand and have been created and shown,
// or once it has failed.
class LevelLoading : public Operation {
 public:
  bool IsDone() const override { return state_ != State::Loading; }
  bool HasFailed() const { return state_ == State::Failed; }
  float Progress() const;  // 0 to 1

 private:
  friend class Levels;
  enum class State { Loading, Done, Failed } state_ = State::Loading;
  std::string name_;
  bool additive_ = false;
  Ref<Async<Asset>> request_;
  size_t made_ = 0, count_ = 1;  // roots
  std::vector<Ref<Node>> roots_;
};

// Brings levels into the scene, one after the other, a few nodes each frame.
class Levels : public ManagerTemplate<Levels> {
 public:
  // Added to the levels that are there, or in place of them: then, as soon as the new one has been
  // read, every top node goes that does not survive levels.
  static Ref<LevelLoading> Load(const Ref<Bundle>& bundle, const std::string& name, bool additive);
  static void LoadEmpty();  // nothing in place of all levels, at once; what is still loading fails
  static void Unload(std::string_view name);  // one that was added, or still is to be
  static bool IsLoaded(std::string_view name);

 private:
  void OnUpdate() override;
  void Advance(LevelLoading& loading);
  void DestroyAll();

  std::vector<Ref<LevelLoading>> waiting_;  // the first one is being made
  std::vector<Ref<LevelLoading>> loaded_;
};
