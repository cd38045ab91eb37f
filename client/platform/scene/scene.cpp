/*
 * Keeps the node tree below `world.root`, runs the steps of a frame and destroys objects in two
 * stages. DestroyNow ends an object and makes all references to it read as none, while its memory
 * stays in `world.forgotten` until FreeMemory. Destroy only queues the object for that. Handlers
 * may add or destroy objects at nearly any step, so the loops here use indexes or copies of lists.
 */
#include "platform/scene/scene.h"

#include "platform/scene/world.h"

static constinit int run = 1;  // a constant, because it may be read before `world` exists
World& world = *new World;  // never deleted, because nothing may run after main

Ref<Node> Scene::Add(std::string name, Ref<Node> parent) {
  if (!parent) parent = world.root;
  Ref<Node> node = parent->children_.emplace_back(New<Node>(std::move(name)));
  node->parent_ = parent.get();
  parent->MarkTree();
  return node;
}

Ref<Node> Scene::AddRect(std::string name, Ref<Node> parent) {
  Ref<Node> node = Add(std::move(name), std::move(parent));
  node->Add<Rect>();
  return node;
}

const Refs<Node>& Scene::TopNodes() { return world.root->children_; }

Ref<Node> Scene::Find(std::string_view path) {
  if (path.starts_with('/')) path.remove_prefix(1);
  return world.root->Find(path);
}
// The root's own name is empty and the search begins there, so an empty name would find the root.
Ref<Node> Scene::FindByName(std::string_view name) { return name.empty() ? nullptr : world.root->FindBelow(name); }

static Ref<Node> FindTagged(const Ref<Node>& node, std::string_view tag) {
  if (node->tag == tag) return node;
  for (auto& child : node->Children())
    if (Ref<Node> found = FindTagged(child, tag)) return found;
  return nullptr;
}
Ref<Node> Scene::FindByTag(std::string_view tag) { return tag.empty() ? nullptr : FindTagged(world.root, tag); }

// ---- destroying objects

void Scene::Destroy(Ref<Object> what) {
  if (!what) return;
  if (Ref<Node> node = what.As<Node>()) {
    // A second call for the same node stops here, so it is queued only once.
    if (std::exchange(node->leaving_, true)) return;
    node->Leave();
  }
  world.leaving.push_back(std::move(what));
}

void Scene::DestroyNow(Ref<Object> what) {
  if (Component* component = what.As<Component>().get()) {
    component->End();
    if (!what) return;  // a handler has already destroyed it
    // This must come before Forget, after which `what` reads as none and can no longer be matched.
    std::erase(component->node->components_, what);
    if (component->node->rect_ == component) component->node->rect_ = nullptr;
    component->node->MarkTree();
    Forget(*component);
  } else if (Node* node = what.As<Node>().get()) {
    node->End();
    if (!what) return;
    node->Leave();
    Forget(*node);
  }
}

void Scene::Forget(Object& object) {
  world.forgotten.push_back(&object);
  // References share `life_`, so clearing it here empties them all at once.
  object.life_->object = nullptr;
}
void Scene::Forget(Component& component) {
  world.components.Remove(component);
  Forget(static_cast<Object&>(component));
}
// Contents go into `forgotten` before the node itself, so they are also deleted before it.
void Scene::Forget(Node& node) {
  for (auto& component : node.components_)
    if (component) Forget(*component);
  for (auto& child : node.children_)
    if (child) Forget(*child);
  Forget(static_cast<Object&>(node));
}

void Scene::DestroyLevel() {
  for (auto& node : std::vector(world.root->children_))
    if (node && !node->survivesLevels) DestroyNow(node);
}

void Scene::EndLeaving() {
  // The size is read again each time, so objects that handlers queue meanwhile are destroyed in
  // the same pass. The reference is copied because the list may move in memory as it grows.
  for (size_t i = 0; i < world.leaving.size(); ++i) DestroyNow(Ref<Object>(world.leaving[i]));
  world.leaving.clear();
}

// The lock is held only for the swap, so a Template released while the patterns are being
// destroyed can still take it.
static std::vector<Ref<Node>> TakeDropped() {
  std::scoped_lock hold(world.droppedLock);
  return std::exchange(world.dropped, {});
}

void Scene::FreeMemory() {
  EndLeaving();  // children must be freed before the memory of their parents
  for (Ref<Node>& pattern : TakeDropped()) DestroyNow(std::move(pattern));
  std::erase_if(world.routines,
      [](auto& running) { return !running->owner || !running->routine || running->routine->HasLostObject(); });
  if (world.forgotten.empty()) return;
  world.components.Pack();
  // These references already read as none, so the raw `object_` is used to reach the memory.
  for (size_t i = 0; i < world.forgotten.size(); ++i) delete world.forgotten[i].object_;
  world.forgotten.clear();
}

void Scene::Stop() {
  while (!world.root->children_.empty()) DestroyNow(Ref<Node>(world.root->children_.back()));
  world.resized.clear();
  world.laterCalls.clear();
  FreeMemory();
  FrameClock::Reset();
  ++run;
}
int Scene::Run() { return run; }

// ---- the steps of a frame

void Scene::Update() {
  for (size_t i = 0; Component* component = world.components.Next(i); ++i) {
    // `started_` is set before the call, so OnFirstFrame is not repeated if it fails. `shown_` is
    // read afterwards, because OnFirstFrame may have changed it.
    if (!std::exchange(component->started_, true)) Guarded(*component, [&] { component->OnFirstFrame(); });
    if (component->shown_) Guarded(*component, [&] { component->OnUpdate(); });
  }
}

void Scene::StepRoutines(Routine::Stage stage) {
  for (size_t i = 0; i < world.routines.size(); ++i) world.Step(world.routines[i], stage);
  if (stage != Routine::Stage::Frame) return;
  for (size_t i = 0; i < world.laterCalls.size(); ++i) {
    if (world.laterCalls[i].time > FrameClock::Now()) continue;
    LaterCall call = std::move(world.laterCalls[i]);
    // The call is taken out before it runs, because its action may add calls and move the list.
    // Stepping `i` back keeps the call that slides into the gap from being skipped; at 0 it wraps
    // around and ++i brings it back to 0.
    world.laterCalls.erase(world.laterCalls.begin() + i--);
    if (Ref<Component> owner = call.owner.Get()) Guarded(*owner, [&] { call.action(); });
  }
}

void Scene::LateUpdate() {
  for (size_t i = 0; Component* component = world.components.Next(i); ++i)
    if (component->started_) Guarded(*component, [&] { component->OnLateUpdate(); });
}

void Scene::TellSizes() {
  // The list is emptied first, so sizes that change in these handlers are reported by the next
  // TellSizes.
  for (Ref<Rect>& rect : std::exchange(world.resized, {}))
    if (rect)
      for (auto& component : std::vector(rect->node->components_))
        if (component && component->shown_) Guarded(*component, [&] { component->OnSizeChanged(); });
}

void Scene::Frame(double seconds) {
  FrameClock::Advance(seconds);
  Update();
  StepRoutines();
  TellSizes();
  LateUpdate();
  StepRoutines(Routine::Stage::EndOfFrame);
  // Last, because methods that ran in this frame may have destroyed their own objects.
  FreeMemory();
}
