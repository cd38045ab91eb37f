/*
 * Offers to open the chest that a defeated boss leaves, as long as the player is near when it
 * appears and has openings left. The offer's id is the boss's MasterID, not the chest itself.
 * IsStillMeant, Show and Accept therefore search for the chest again through Find, which copes
 * with one that has vanished or been followed by a later one.
 */
#include "core/config/system_cfg.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "hud/prompts/offer_kind.h"
#include "play/input/npc_talk.h"
#include "properties/bosses.h"
#include "tables/npcs.h"
#include "ui/text/time_left.h"

static Row<NpcCfg> RowOf(const BaseEntity& chest) { return FindNpc(chest.ConfigID()); }
static bool IsKeptByABeast(const BaseEntity& chest) {
  const Row<NpcCfg> row = RowOf(chest);
  return row && row->TouchID == NpcTalk::KeptByABeast;
}
static int64_t EndOf(const Ref<BaseEntity>& chest) { return chest->netObject->Get(prop::LifeTimeNPC); }
static Ref<BaseEntity> Find(int boss) {  // the latest: a beast may be back while its first one still stands there
  const auto chests = EntityManager::FindEntities<BaseEntity>(
      [&](const BaseEntity& each) { return each.netObject->Get(prop::MasterID) == boss && IsKeptByABeast(each); });
  // The empty case must be caught first, because max_element would then return the end iterator.
  // Otherwise the chest that ends last wins.
  return chests.empty() ? nullptr : *std::ranges::max_element(chests, {}, EndOf);
}
static bool MayOpen() {
  // With a limit of 3, counts of 0 to 2 may open and 3 may not.
  return MainPlayer()->Get(prop::BossDefeatBuyDay) < ParseInt(SystemValue("WorldBoss", "BossDefeatBuy"));
}

// What a great beast has kept, and leaves for a while to whoever wants to open it.
class ChestOffer : public OfferKind {
  void Follow() override {
    changes_.Listen(GameEventTypes::EntityCreated, {this, [this](GameEventTypes, QuickVarList& args) {
      const auto [created] = ArgumentsAs<Ref<BaseEntity>>(args);
      // The order matters: the entity must be there before its properties are read, and the
      // distance is measured last.
      if (created && !created->IsPlayer() && IsKeptByABeast(*created) && MayOpen() && IsBeside(*created))
        Add(int(created->netObject->Get(prop::MasterID)));
    }});
  }
  static bool IsBeside(const BaseEntity& chest) {
    constexpr float beside = 30;  // metres: others fight elsewhere in the land
    const Ref<PlayerEntity> player = EntityManager::MainPlayer();
    return player && glm::distance(chest.Position(), player->Position()) < beside;
  }
  bool IsStillMeant(const Offered& offer) override { return MayOpen() && Find(offer.id); }

  void Show(const Offered& offer, OfferCard& card) override {
    const Ref<BaseEntity> chest = Find(offer.id);
    card.Say("", "Tips_10");
    card.ShowSign("chest");
    ShowTimeLeft(card.topText, chest ? EndOf(chest) : 0,
        {.onOver = {this,
             [this, offer] {
      // When the time is up another chest of the same boss may still stand there, and the card
      // then starts over with its time.
      if (IsStillMeant(offer)) ShowAgain();
    }},  // the next one's
            .write = [](int64_t left) { return GameItemUtil::GetLanguageThenFormat("prompt_chest", {left}); }});
  }
  void Accept(const Offered& offer) override {
    const Ref<BaseEntity> chest = Find(offer.id);
    // RowOf can't be empty here, as Find returns only chests whose row passed IsKeptByABeast.
    if (chest) NpcTalk::Serve(*RowOf(*chest), chest);
  }
};
REGISTER(ChestOffer);
