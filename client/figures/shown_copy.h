#pragma once
#include "net/net_object_manager.h"

class BaseEntity;

// A client's copy of one of the server's objects, for a figure in a panel. The copy is always alive and on foot,
// without buffs and without a pet. It follows the changes of the real object while the figure is shown.
class ShownCopy : public Object {
 public:
  explicit ShownCopy(Ref<NetObject> realObject);
  ~ShownCopy() override { real->UnregisterPropertyChange({this, &ShownCopy::OnChange}); }
  void TakeSkills(const std::vector<Variant>& skills);  // replaces its own skills

  const Ref<NetObject> real, object;
  Ref<BaseEntity> figure;  // made from `object` by the owner of this copy

 private:
  void OnChange(Ref<NetObject>, const std::string& name, const Variant&, const Variant& now);
};
