/*
 * Draws the plates of escorted carts, the ring around the player's own cart, and the rings that
 * show who holds a stronghold. AddCarNpcName makes a cart's plate once, and ChangeCarState redraws
 * it through the same SetCarNpcName. Stronghold rings are kept by the guard's config ID, so that a
 * change of camp can stop the old ones before it plays new ones.
 */
#include "entity/plates/model_top_panel.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "entity/relations/rule_utils.h"
#include "properties/four_towns.h"
#include "properties/trials.h"
#include "tables/escort.h"
#include "tables/rules.h"
#include "tables/territory.h"

// Escorted carts, with the ring that their owner must stay in, and the owners of strongholds.

using GameItemUtil::GetLanguage;

// ---- carts

static bool IsOwn(const Ref<BaseEntity>& cart) {
  // Ownership is a match of names; without a main player no cart is one's own.
  return MainPlayer() && cart->netObject->Get(prop::Owner) == MainPlayer()->Get(prop::Name);
}

void ModelTopPanel::AddCarNpcName(Entity cart) {
  // A cart that has a plate is skipped, because Fetch would empty it.
  Ref<ModelCarCell> cell = carts_.Find(cart->ID()) ? nullptr : carts_.Fetch(cart->ID());
  if (!cell) return;
  SetCarNpcName(*cell, cart);
  Follow(cell->target, cart);
  if (IsOwn(cart)) {
    ShowModel();
    ownCart_ = cart;
  }
}
void ModelTopPanel::ChangeCarState(Entity cart) {
  if (auto cell = carts_.Find(cart->ID())) SetCarNpcName(*cell, cart);
}

void ModelTopPanel::SetCarNpcName(ModelCarCell& cell, const Entity& cart) {
  constexpr Color red{1, 0, 0, 1}, green{0, 1, 0, 1}, yellow{1, 0.9215686f, 0.0156863f, 1};
  const Ref<NetObject>& object = cart->netObject;
  const bool isEnemy = RuleUtils::IsEnemyCar(EntityManager::MainPlayer(), cart),
             isLate = object->Get(prop::EscortState) > 1;
  // Being an enemy outweighs being late: an enemy's late cart is red, not yellow.
  const std::string color = isEnemy ? GetLanguage("words_color_2") : isLate ? GetLanguage("words_color_4") : "";
  auto inColor = [&](const std::string& text) {
    return color.empty() ? text : Format("<color={0}>{1}</color>", {color, text});
  };

  SetText(cell.ui.name_text,
      inColor(Format("Lv.{2} {0}({1})",
          {GetLanguage("name_" + std::to_string(cart->ConfigID())), PlainText(object->Get(prop::Owner)),
              object->Get(prop::Level)})));
  const bool isSafe = object->GetPropByte("CantBeAttack") != 0;
  SetActive(cell.ui.state_text, isSafe);
  if (isSafe) SetText(cell.ui.state_text, inColor(GetLanguage(isLate ? "Escort_11" : "Escort_10")));
  cell.SetSliderColor(isEnemy ? red : isLate ? yellow : green);
  // A late cart shows a full bar whatever its health; otherwise 45 percent gives 0.45.
  SetSlider(cell.ui.hp_slider, isLate ? 1 : object->GetPropFloat(prop::HPRatio) / 100);
}

void ModelTopPanel::ShowModel() {
  constexpr int ring = 3100038;
  auto row = ConfigManager::Get<EscortMainCfgLoader>()->GetValue(1);
  // While a ring is held, no second one is played over it.
  if (releaseEffect_ || !row) return;
  if (!escortRelease_) escortRelease_ = ::Scene::Add("escort_release");
  // The distance is divided by 5 to get the scale: 20 gives 4. The height stays 1.
  escortRelease_->SetLocalScale({row->MasterDistance / 5, 1, row->MasterDistance / 5});
  releaseEffect_ = EffectManager::Play(ring, nullptr, escortRelease_, {this, [](Ref<EffectObject> effect) {
    if (Ref<Node> blue = effect->Model()->FindChild("Quad_Blue")) blue->SetActive(true);
  }});
}

// ---- strongholds

static float StrongholdSize() {
  Ref<RuleCfg> rule = FindRule(502304);
  const RuleList spheres = rule ? rule->RecursiveFindChildByExecute("object_set_sphere") : RuleList();
  // The first sphere of the rule decides, with the same divisor: a "shape_x" of 15 gives 3.
  // Without a rule or a sphere the effect keeps its size.
  return spheres.empty() ? 1 : float(ParseDouble(spheres.front()->GetProp("shape_x"))) / 5;
}

void ModelTopPanel::SetStrongHoldCampEffect(const Entity& npc) {
  constexpr int nobodys = 3100061;
  if (npc->netObject->Get(prop::StrongholdState) < 1) return;
  auto camp = ConfigManager::Get<TerritoryCampCfgLoader>()->GetConfigByCampID(npc->netObject->Get(prop::Camp));
  // The old rings must stop before their references are overwritten, or nothing could stop them
  // later.
  StopStrongHoldEffects(npc->ConfigID());
  Rings& rings = strongholds_[npc->ConfigID()];
  auto play = [&](int effect) {
    return effect > 0 ? EffectManager::Play(effect, nullptr, npc->Position(), npc->Rotation()) : nullptr;
  };
  // A camp without a row gets the neutral ring and no field.
  rings.around = play(camp ? camp->EffectID1 : nobodys);
  rings.field = play(camp ? camp->EffectID2 : 0);
  if (rings.field && rings.field->Root()) rings.field->Root()->SetLocalScale({StrongholdSize(), 1, StrongholdSize()});
}
void ModelTopPanel::StopStrongHoldEffects(int npc) {
  Rings& rings = strongholds_[npc];
  EffectManager::Stop(rings.around);
  EffectManager::Stop(rings.field);
}
