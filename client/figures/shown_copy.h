#pragma once
#include "net/net_object_manager.h"

class BaseEntity;

// A client's copy of a replicated object, for a figure in a panel: alive and on foot, without buffs and without its pet. It changes as the real one does, for as long as the figure is shown.
class ShownCopy : public Object {
 public:
  explicit ShownCopy(Ref<NetObject> realObject);
  ~ShownCopy() override { real->UnregisterPropertyChange({this, &ShownCopy::OnChange}); }
  void TakeSkills(const std::vector<Variant>& skills);  // in the places of its own

  const Ref<NetObject> real, object;
  Ref<BaseEntity> figure;  // made of it, by its owner

 private:
  void OnChange(Ref<NetObject>, const std::string& name, const Variant&, const Variant& now);
};
