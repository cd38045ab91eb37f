/*
 * Turns renderers into draw items and tracks which of them cameras see. Collect tests the bounds,
 * then the subclass's AddItems builds items through ItemFor. Outside shadow pictures, Collect also
 * enters the renderer in a shared list, which TellVisible compares with the previous drawing and
 * thins out.
 */
#include "platform/draw/renderer.h"

#include "platform/draw/shape_choice.h"
#include "platform/draw/sun_view.h"

REGISTER(MeshRenderer);
REGISTER(SkinnedRenderer);
REGISTER(BlobShadow);

// Never destroyed, so renderers that die at the end of the program can still remove themselves.
static auto& seen = *new std::vector<Renderer*>;  // seen in the last drawing or since then

Renderer::~Renderer() {
  // Either flag means that the list holds this pointer, which would otherwise dangle.
  if (seen_ || seenNow_) std::erase(seen, this);
}

void Renderer::Collect(const Camera& camera, std::vector<DrawItem>& items) {
  const bool forShadow = SunView::Now() == SunView::Step::Taking;  // being in a shadow picture doesn't count as seen
  if ((forShadow && !castsShadow) || !camera.Sees(WorldBounds(), node->layer)) return;
  if (forShadow) return AddItems(camera, items);
  // Both flags are false only while it isn't listed, so no renderer is entered twice.
  if (!seen_ && !seenNow_) seen.push_back(this);
  seenNow_ = true;
  AddItems(camera, items);
}

void Renderer::TellVisible() {
  std::vector<std::pair<Ref<Node>, bool>> changes;  // sent last, because the receivers may do anything
  std::erase_if(seen, [&](Renderer* renderer) {
    // Seen before but not now sends false and drops the entry; seen both times sends nothing and
    // keeps it.
    if (renderer->seen_ != renderer->seenNow_) changes.push_back({renderer->node, renderer->seenNow_});
    renderer->seen_ = std::exchange(renderer->seenNow_, false);
    return !renderer->seen_;
  });
  for (auto& [node, visible] : changes)
    if (node) node->TellVisible(visible);
}

// ---- materials

std::vector<Ref<Material>>& Renderer::OwnMaterials() {
  // Empty entries stay empty, so the indices still match the parts.
  if (own_.empty())
    for (auto& shared : materials) own_.push_back(shared ? shared->Copy() : nullptr);
  return own_;
}
Ref<Material> Renderer::OwnMaterial() { return OwnMaterials().empty() ? nullptr : OwnMaterials()[0]; }

void Renderer::SetMaterials(std::vector<Ref<Material>> shared) {
  materials = std::move(shared);
  own_.clear();
}

const Material* Renderer::MaterialOf(int part) const {
  auto& list = own_.empty() ? materials : own_;
  // With two materials, part 5 gets the second one.
  return list.empty() ? nullptr : list[std::min(size_t(part), list.size() - 1)].get();
}

Vec4 Renderer::GetValue(ValueName name) const {
  const Material* material = MaterialOf(0);
  return values_.Has(name) || !material ? values_.GetVector(name) : material->GetVector(name);
}

DrawItem Renderer::ItemFor(const Camera& camera, const Mesh& mesh, int part) const {
  DrawItem item;
  item.mesh = &mesh;
  item.part = part;
  item.material = MaterialOf(part);
  // The item points to this renderer's values, so the renderer must outlive it.
  item.overrides = values_.entries.empty() ? nullptr : &values_;
  item.world = node->WorldMatrix();
  item.order = sortingOrder;
  item.distance = glm::distance(camera.Eye(), WorldBounds().center);
  return item;
}

// ---- mesh renderers

const Mesh& Renderer::ShapeFor(const Camera& camera, const Mesh& mesh) const {
  return mesh.coarse
      ? ShapeChoice::For(mesh, glm::length(Vec3(node->WorldMatrix()[1])) * camera.PixelsPerMetre(WorldBounds().center))
      : mesh;
}

void MeshRenderer::AddItems(const Camera& camera, std::vector<DrawItem>& items) {
  if (!mesh) return;
  const Mesh& shape = ShapeFor(camera, *mesh);
  for (int part = 0; part < int(shape.parts.size()); ++part) items.push_back(ItemFor(camera, shape, part));
}

Bounds SkinnedRenderer::LocalBounds() const {
  if (bounds_.extent != Vec3(0) || !mesh) return bounds_;
  // Each side grows by half the length of the extent: (1, 2, 2) has length 3 and becomes (2.5,
  // 3.5, 3.5).
  return {mesh->bounds.center, mesh->bounds.extent + glm::length(mesh->bounds.extent) * 0.5f};
}

void SkinnedRenderer::AddItems(const Camera& camera, std::vector<DrawItem>& items) {
  if (!mesh) return;
  pose_.resize(mesh->bindPoses.size());
  for (size_t i = 0; i < pose_.size(); ++i) {
    const Node* bone = i < bones.size() && bones[i] ? bones[i].get() : node;
    // Goes from the mesh through the bone straight into the world. The full mesh's bind poses also
    // serve a coarser shape, which must therefore number its bones alike.
    pose_[i] = bone->WorldMatrix() * mesh->bindPoses[i];
  }
  const Mesh& shape = ShapeFor(camera, *mesh);
  for (int part = 0; part < int(shape.parts.size()); ++part) {
    items.push_back(ItemFor(camera, shape, part));
    items.back().bones = pose_;
  }
}

// ---- shadows

static Ref<Mesh> MakeSpot() {
  Ref<Mesh> mesh = New<Mesh>();
  // One metre wide and deep, so that the scaling in BlobShadow::AddItems gives its size in metres.
  mesh->positions = {{-0.5f, 0, -0.5f}, {-0.5f, 0, 0.5f}, {0.5f, 0, 0.5f}, {0.5f, 0, -0.5f}};
  mesh->uvs = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
  mesh->parts = {{0, 1, 2, 0, 2, 3}};
  return mesh;
}
static Ref<Material> MakeSpotMaterial() {
  Ref<Material> material = New<Material>("World/Shadow");
  material->SetColor("_Color", {0.149f, 0.173f, 0.227f, 0.42f});
  return material;
}

void BlobShadow::AddItems(const Camera& camera, std::vector<DrawItem>& items) {
  static const Ref<Mesh> spot = MakeSpot();
  static const Ref<Material> dark = MakeSpotMaterial();
  DrawItem item = ItemFor(camera, *spot, 0);
  if (item.distance > GraphicsDevice::Current().shadowDistance) return;
  if (!item.material) item.material = dark.get();
  // Scales the first and third columns, the node's own x and z axes, so the spot turns with the
  // node.
  item.world[0] *= size.x;
  item.world[2] *= size.y;
  items.push_back(item);
}
