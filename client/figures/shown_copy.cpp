/*
 * Fills a client object from the real one, takes out what the panel should not show, and then
 * passes on later property changes with the same exceptions.
 */
#include "figures/shown_copy.h"

#include "entity/base/base_entity.h"
#include "records/buffs.h"
#include "records/skills.h"

static constexpr std::string_view fixed[] = {"MountFacadeState", "CutePet", "PetMovement", "Dead"};

ShownCopy::ShownCopy(Ref<NetObject> realObject)
    : real(std::move(realObject)),
      object(NetObjectManager::CreateClientObject(real->ConfigID())) {
  // The copying brings buffs and the fixed properties along, so they can only be taken out
  // afterwards.
  NetObject::CopyProperties(*object, *real);
  NetObject::CopyRecords(*object, *real);
  object->ClearRecord(Buffs::Record);
  object->ClearServerRecord(Buffs::Record);
  for (std::string_view name : fixed) object->RemoveProperty(std::string(name));
  real->RegisterPropertyChange({this, &ShownCopy::OnChange});
}

void ShownCopy::TakeSkills(const std::vector<Variant>& skills) {
  SkillBar bar;
  for (size_t place = 0; place < std::min(skills.size(), bar.skill.size()); ++place)
    bar.skill[place] = skills[place].GetInt();
  SkillBar::Of(object).Clear();
  SkillBar::Of(object).Add(bar);
}

void ShownCopy::OnChange(Ref<NetObject>, const std::string& name, const Variant&, const Variant& now) {
  // Until `figure` is set, changes are taken as they come. Those that arrive while it is hidden
  // are dropped, not saved up.
  if (std::ranges::count(fixed, name) || (figure && !figure->node->IsActive())) return;
  if (now.IsEmpty()) object->RemoveProperty(name);
  else object->SetProperty(name, now);
}
