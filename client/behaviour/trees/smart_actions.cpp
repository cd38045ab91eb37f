/*
 * Provides small actions for behaviour trees, which change the tree itself, show messages and
 * tutorial steps, play sounds or send requests to the server. SmartActionBase checks the owner and
 * then calls Act, whose result is the result of the node. Apart from their settings the actions
 * keep no state, so each run repeats the effect.
 */
#include "behaviour/guides/guide_show_args.h"
#include "behaviour/guides/guide_manager.h"
#include "behaviour/trees/smart_action.h"
#include "behaviour/trees/smart_nodes.h"
#include "combat/requests/behavior_buffer_manager.h"
#include "core/ask.h"
#include "core/panels.h"
#include "core/texts/language.h"
#include "effects/sounds/audio_manager.h"
#include "net/cross_manager.h"
#include "net/network_manager.h"
#include "records/fights.h"
#include "records/shop.h"
#include "tables/event_rules.h"

using Owner = const Ref<BaseEntity>&;

// ---- the tree itself

class SmartActionChangeFsm : public SmartActionBase {  // changes the state of the nearest node with states
  FIELD(int, index);
  bool Act(Owner, SmartArgs& args) override {
    // Begins at the parent and climbs, so with nested state machines the innermost one around this
    // action changes.
    for (SmartBase* node = Parent; node; node = node->Parent)
      if (auto* states = dynamic_cast<SmartNodeOpFsm*>(node)) {
        // A negative index means state 1, so -1 becomes 1 while 0 stays 0.
        states->ChangeFSM(index < 0 ? 1 : index, args);
        return true;
      }
    // Without such an ancestor nothing changes, yet the action counts as done.
    return true;
  }
};
class SmartActionStopSmart : public SmartActionBase {
  bool Act(Owner owner, SmartArgs&) override {
    // The cast gives null for an owner that isn't a player, and the action then fails.
    Ref<PlayerEntity> player = owner.As<PlayerEntity>();
    if (player) player->StopSmart();
    return bool(player);
  }
};
class SmartActionClearBehaviour : public SmartActionBase {
  bool Act(Owner, SmartArgs&) override {
    // The owner isn't passed on, so the effect doesn't depend on which entity runs the tree.
    BehaviorBufferManager::ClearCurrentBehavior();
    return true;
  }
};
class SmartActionDebug : public SmartActionBase {
  FIELD(std::string, message);
  bool Act(Owner, SmartArgs&) override {
    LogInfo(message);
    return true;
  }
};
REGISTER(SmartActionChangeFsm);
REGISTER(SmartActionStopSmart);
REGISTER(SmartActionClearBehaviour);
REGISTER(SmartActionDebug);

// ---- messages, sounds and the tutorial

class SmartActionMessage : public SmartActionBase {
  NAMES(std::string, language, "text");
  bool Act(Owner, SmartArgs&) override {
    GameItemUtil::ShowSystemMessageByLanguage(language);
    return true;
  }
};
class SmartActionPlayVoice : public SmartActionBase {
  NAMES(int, voice_id, "sound");
  bool Act(Owner owner, SmartArgs&) override {
    AudioManager::PlayAudio(voice_id, owner->node);
    return true;
  }
};
class SmartActionOpenGuide : public SmartActionBase {
  bool Act(Owner, SmartArgs&) override {
    if (CrossManager::isCross() || AskPanel<bool>("CityFunctionIconUIPanel", "IsfuncShow")) return false;
    // A panel that is already open is left alone, and the action succeeds in both cases.
    if (!GetPanel("GuidePanel")) OpenPanel("GuidePanel");
    return true;
  }
};
REGISTER(GuideShowArgs);
class SmartActionGuideShow : public SmartActionBase {  // waits until the panel of its step is open
  // The settings live in an object of their own, which Attributes hands out in place of the
  // action. The same object can so be passed to the panel as it is.
  Ref<GuideShowArgs> guideShow_ = New<GuideShowArgs>();
  Object& Attributes() override { return *guideShow_; }
  bool Act(Owner owner, SmartArgs&) override {
    const std::string panel = guideShow_->guidePanelName();
    if (!owner->IsMainPlayer() || panel.empty() || !GetPanel(panel)) return false;
    // If GuidePanel is closed, the step isn't shown but still counts as done.
    if (GetPanel("GuidePanel")) CallPanel("GuidePanel", "ShowGuide", {guideShow_});
    return true;
  }
};
class SmartActionStopGuide : public SmartActionBase {
  bool Act(Owner, SmartArgs&) override {
    GuideManager::StopCurrentGuide();
    return true;
  }
};
class SmartActionGuideForceFlick : public SmartActionBase {  // shows the lower row of functions for the tutorial
  // The panel's answer decides whether the action succeeds.
  bool Act(Owner, SmartArgs&) override { return CallPanel("CityFunctionIconUIPanel", "ForceFlickForGuide"); }
};
class SmartActionGuideForceUnFlick : public SmartActionBase {  // hides the row again
  bool Act(Owner, SmartArgs&) override { return CallPanel("CityFunctionIconUIPanel", "UnForceFlickForGuide"); }
};
REGISTER(SmartActionMessage);
REGISTER(SmartActionPlayVoice);
REGISTER(SmartActionOpenGuide);
REGISTER(SmartActionGuideShow);
REGISTER(SmartActionStopGuide);
REGISTER(SmartActionGuideForceFlick);
REGISTER(SmartActionGuideForceUnFlick);

// ---- requests to the server

class SmartActionChangeScene : public SmartActionBase {
  NAMES(std::string, prop, "property");
  NAMES(std::string, tar_scene, "property");
  bool Act(Owner owner, SmartArgs&) override {
    // Zero means no destination. An empty name or an owner that isn't a player gives it before the
    // property is read.
    const int where = prop.empty() || !owner->IsPlayer() ? 0 : owner->netObject->GetPropInt(prop);
    // Only the first number has to be positive; the second is sent as it is read.
    if (where > 0) NetworkManager::SendSwitchScene(where, owner->netObject->GetPropInt(tar_scene));
    return where > 0;
  }
};
class SmartActionRelive : public SmartActionBase {
  FIELD(int, relive_type);
  bool Act(Owner, SmartArgs&) override {
    // The event rules of the current scene decide, so nothing is sent where revival isn't sold.
    if (!RuleUtils::SellsRevival(NetObjectManager::Scene()->Get(prop::EventID))) return false;
    // Success means that the request has been sent, not that the server has agreed.
    Send(ReviveHere{.kind = relive_type});
    return true;
  }
};
class SmartActionStoreBuy : public SmartActionBase {
  FIELD(int, index, -1);
  FIELD(int, count);
  bool Act(Owner, SmartArgs&) override {
    // Index 0 is a valid entry, and the default of -1 marks an action without a chosen one.
    if (index < 0 || count <= 0) return false;
    Send(BuyFromStore{index, count});
    return true;
  }
};
REGISTER(SmartActionChangeScene);
REGISTER(SmartActionRelive);
REGISTER(SmartActionStoreBuy);
