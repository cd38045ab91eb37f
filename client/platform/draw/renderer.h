#pragma once
#include "platform/draw/draw_source.h"

// Base of everything that is drawn in space and lies within bounds: it is left out where no camera
// sees it. The components of its node are told when it becomes visible and invisible.
class Renderer : public DrawSource {
 public:
  ~Renderer() override;
  // shared with others; one for each part of the mesh, the last for the rest
  FIELD(std::vector<Ref<Material>>, materials);
  FIELD(int, sortingOrder);                      // one order with the canvases; a larger one is drawn later
  FIELD(bool, castsShadow, true);

  // This renderer's own copies of its materials, made on first asking; it draws with them from then on.
  std::vector<Ref<Material>>& OwnMaterials();
  Ref<Material> OwnMaterial();  // the first of them; none without materials
  bool HasOwnMaterials() const { return !own_.empty(); }  // no longer drawn together with others like it
  void SetMaterials(std::vector<Ref<Material>> shared);  // the own copies go

  // Values that go before those of the materials, for this renderer alone.
  Vec4 GetValue(ValueName name) const;  // the first material's where nobody has set one
  void SetValue(ValueName name, Vec4 value) { values_.SetVector(name, value); }

  virtual Bounds LocalBounds() const = 0;  // in the node's space
  virtual Bounds WorldBounds() const { return LocalBounds().Moved(node->WorldMatrix()); }
  bool WasSeen() const { return seen_; }  // by any camera, in the last drawing

  static void TellVisible();  // after all cameras have drawn

 protected:
  virtual void AddItems(const Camera& camera, std::vector<DrawItem>& items) = 0;
  const Material* MaterialOf(int part) const;
  const Mesh& ShapeFor(const Camera& camera, const Mesh& mesh) const;  // as it is drawn from there
  // An item for a part of a mesh, as this renderer's settings want it.
  DrawItem ItemFor(const Camera& camera, const Mesh& mesh, int part) const;

 private:
  void Collect(const Camera& camera, std::vector<DrawItem>& items) final;
  std::vector<Ref<Material>> own_;
  ShaderValues values_;
  bool seen_ = false, seenNow_ = false;
};

// Draws a mesh at its node.
class MeshRenderer : public Renderer {
 public:
  FIELD(Ref<Mesh>, mesh);
  Bounds LocalBounds() const override { return mesh ? mesh->bounds : Bounds(); }

 protected:
  void AddItems(const Camera& camera, std::vector<DrawItem>& items) override;
};

// Draws a mesh that is bent by nodes, such as a figure by its skeleton.
class SkinnedRenderer : public Renderer {
 public:
  FIELD(Ref<Mesh>, mesh);
  // in the order of the mesh's bind poses; for an empty entry this node stands in
  FIELD(std::vector<Ref<Node>>, bones);
  Bounds LocalBounds() const override;  // those of the mesh with room for its movements, until others are set

 protected:
  void AddItems(const Camera& camera, std::vector<DrawItem>& items) override;

 private:
  Bounds bounds_;
  std::vector<Mat4> pose_;
};

// A soft dark spot on the ground at its node, for whatever stands there. Without materials of its
// own it looks as the world's shadows do.
class BlobShadow : public Renderer {
 public:
  FIELD(Vec2, size, 1.5f, 1.3f);  // width and depth, in metres
  Bounds LocalBounds() const override { return {{0, 0, 0}, {size.x / 2, 0.1f, size.y / 2}}; }

 protected:
  void AddItems(const Camera& camera, std::vector<DrawItem>& items) override;
};
