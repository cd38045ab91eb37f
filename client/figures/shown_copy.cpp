#include "figures/shown_copy.h"

#include "entity/base/base_entity.h"

static constexpr const char* SkillBar = "ShortcutRec";
static bool IsFixed(std::string_view name) { return name == "MountFacadeState" || name == "CutePet" || name == "PetMovement" || name == "Dead"; }

ShownCopy::ShownCopy(Ref<NetObject> realObject)
    : real(std::move(realObject)), object(NetObjectManager::CreateClientObject(real->ConfigID())) {
  NetObject::CopyProperties(*object, *real);
  NetObject::CopyRecords(*object, *real);
  object->ClearRecord("buffer_rec");
  object->ClearServerRecord("buffer_rec");
  object->SetPropInt("MountFacadeState", 0);
  object->SetPropInt("CutePet", 0);
  object->SetPropBool("PetMovement", false);
  object->SetPropByte("Dead", 0);
  real->RegisterPropertyChange({this, &ShownCopy::OnChange});
}

void ShownCopy::TakeSkills(const std::vector<Variant>& skills) {
  object->ClearRecord(SkillBar);
  object->AddRecordRow(SkillBar, 0, skills);
}

void ShownCopy::OnChange(Ref<NetObject>, const std::string& name, const Variant&, const Variant& now) {
  if (IsFixed(name) || (figure && !figure->node->IsActive())) return;
  if (now.IsEmpty()) object->RemoveProperty(name);
  else object->SetProperty(name, now);
}
