#pragma once
#include "combat/rules/rule_protocol_processor.h"
#include "entity/skills/rule_effects.h"
#include "net/wire/server_messages.h"
#include "tests/entity/world.h"
#include "tests/trace.h"

// Rules that a test writes as XML, run by messages like those of the server.
struct RulesTest : EntityTest {
  RulesTest() {
    RuleProtocolProcessor::CreateInstance();
    for (auto event : {GameEventTypes::SkillDamage, GameEventTypes::SkillMiss, GameEventTypes::SkillDizz,
             GameEventTypes::FakeRuleComplete})
      GameEventManager::RegisterEvent(event, {listener.get(), &Listener::Hear});
  }

  static void AddRules(const std::string& xml) {
    ConfigManager::SetSource([&](const std::string&, const std::string&) {
      Ref<TextAsset> text = New<TextAsset>();
      text->text = "<root>" + xml + "</root>";
      return text;
    });
    ConfigManager::Get<RuleConfigCfgLoader>()->Read("rules.xml", "");
    ConfigManager::SetSource(nullptr);
  }

  static void Receive(const NetSender& message) {
    PooledList args{New<NetReceiver>(message.Bytes())};
    GameEventManager::RaiseEvent(GameEventTypes::EngineServerCustom, args);
    Frame();
  }
  static void Say(SERVER_CUSTOM_MESSAGE_ENUM message, const RuleMessage& rule) {
    Receive(ServerMessages(Declarations()).Rule(message, rule));
  }
  static void Say(SERVER_CUSTOM_MESSAGE_ENUM message, std::initializer_list<Variant> values) {
    Receive(ServerMessages(Declarations()).Custom(message, values));
  }

  struct Listener : Object {
    void Hear(GameEventTypes event, QuickVarList& args) {
      trace += std::string(NameOf(event));
      for (int i = 0; i < args.Count(); ++i)
        trace += " " + (args.GetVarType(i) == VariantType::OBJECT ? "host" : args.GetValueToString(i));
      trace += "; ";
    }
  };
  Ref<Listener> listener = New<Listener>();
};
