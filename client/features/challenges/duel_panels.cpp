// Before a duel: the recommended stats. After it: the skill that the player has learned.
#include "core/config/system_cfg.h"
#include "kits/instances/win_panel.h"
#include "records/events.h"
#include "records/scenes.h"
#include "tables/challenges.h"
#include "tables/equipment.h"
#include "tables/items.h"
#include "tables/property_texts.h"
#include "tables/rules.h"
#include "tables/scene_kind.h"
#include "tables/tricks.h"
#include "things/worn_things.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/fights.h"
#include "ui/panel.h"
#include "ui/text/ugui_rich_text.h"
#include "ui/text/time_left.h"

struct FightRecommendCellManifest {
  WIDGET(UGUIRichText, infoText);
  WIDGET(Rect, yesImg);
  WIDGET(Rect, noImg);
};
class FightRecommendCell : public CellOf<FightRecommendCellManifest> {
  void Init() override {
    // The link carries the ID of the piece, which ShowPiece puts into the text. The tips are asked
    // for only if the equipment panel could be opened.
    ui.infoText->onHrefClick = {this, [](const std::string& piece) {
      if (OpenPanel("EquipAvenuePanel")) CallPanel("EquipAvenuePanel", "InitEquipTips", {piece});
    }};
  }
};
REGISTER(FightRecommendCell);

struct FightRecommendPanelManifest {
  WIDGET(Text, m_AtkValue);
  WIDGET(Text, m_DefValue);
  WIDGET(Rect, noReachImg);
  WIDGET(LoopVerticalScrollView, m_scrollView, FightRecommendCell);
};
class FightRecommendPanel : public UIBase {
  HANDLER(ContinueChallenge);
  HANDLER(CloseFightComPanel);
  FightRecommendPanelManifest ui;
  ListRows<int> equip_;  // recommended for the player's profession
  // Serves both as the key of the advice and as the event that ContinueChallenge joins.
  int duel_ = 0;

  void Init() override {
    ReadManifest(ui);
    equip_.Use(ui.m_scrollView, {this, &FightRecommendPanel::ShowPiece});
  }
  void OnStart() override {
    duel_ = Given<SeeDuelAdvice>().duel;
    auto advice = ConfigManager::Get<FightRecCfgLoader>()->GetValue(duel_);
    if (!advice) return LogError("nothing is recommended for the duel " + std::to_string(duel_));
    SetActive(ui.noReachImg, true);
    equip_.Open(advice->EquipFor(MainPlayer()->Get(prop::Prof)));
    ShowStrength();
  }
  void Register() override {  // the player may put on a recommended piece at once
    Listen(VIEW_ID_EQUIP, {this, [this] { equip_.Show(); }});
    // Listens to every property of the player and not to single ones, and compares both stats
    // again after each change.
    Listen(MainPlayer(),
        {this, [this](Ref<NetObject>, const std::string&, const Variant&, const Variant&) { ShowStrength(); }});
  }
  void CloseFightComPanel() { Close(); }
  // Looks up the advice again because the listener calls this too. If there is none it returns
  // silently, as OnStart has already logged it.
  void ShowStrength() {
    auto advice = ConfigManager::Get<FightRecCfgLoader>()->GetValue(duel_);
    if (!advice) return;
    ShowValue(ui.m_AtkValue, "Atk", GameItemUtil::GetPlayerAtk(MainPlayer()), advice->ProposalAtk);
    ShowValue(ui.m_DefValue, "Def", GameItemUtil::GetPlayerDef(MainPlayer()), advice->ProposalDef);
  }
  // The number shown is the recommended one, and the player's own value only sets the colour. With
  // 900 against a wanted 1000 the text says 1000 in red; from 1000 on it is green.
  void ShowValue(const Ref<Text>& text, const char* name, int own, int wanted) {
    SetTextFormat(text, "{0}:   {1}", {GetLanguageText(name), wanted});
    SetTextColor(text, own < wanted ? Color(1, 0, 0) : Color(0, 1, 0));
  }
  void ShowPiece(Ref<LoopViewPoolCell> cell, const int& id) {
    auto& its = cell.As<FightRecommendCell>()->ui;
    SetActive(its.infoText, true);
    auto piece = FindPiece(id);
    if (!piece) return;
    const Ref<NetObject> worn =
        NetObjectManager::GetNetObject(VIEW_ID_EQUIP, GameItemUtil::GetIDforEquipType(piece->EquipType));
    // Any piece worn in the same slot will do if its score is high enough; it needn't be the
    // recommended one. An empty slot counts as not reached.
    const bool isReached = worn && worn->Get(prop::EquipScore) >= piece->EquipScore;
    const std::string color = GetLanguageText("color_" + std::to_string(piece->Color));
    // The link takes its colour without the leading character and with an alpha at the end:
    // "#FF8000" becomes "FF8000FF". The minimum keeps substr from throwing if the colour text is
    // empty.
    SetText(its.infoText,
        GetLanguageText("PanelTextTools_132") + GetLanguageText(piece->EquipType) +
            Format(UGUIRichText::hrefpix,
                {color.substr(std::min<size_t>(1, color.size())) + "FF", piece->ID,
                    Format("<color={0}>{1}</color>", {color, GetLanguageText("name_" + std::to_string(piece->ID))})}));
    SetActive(its.yesImg, isReached);
    SetActive(its.noImg, !isReached);
  }
  void ContinueChallenge() { Send(JoinEvent{.event = duel_}); }
};
REGISTER(FightRecommendPanel);

class SkillFightWinPanel : public WinPanel {
  // Begin does the shared part of the result and returns the section for this kind of event.
  // Without a section there is no place for the skill, so nothing more is shown.
  void Init(QuickVarList& args) override {  // arguments: the event, and the time when all players must leave
    if (const Ref<Node> section = Begin(args, EventDefine::SkillChallenge, "skillfight"))
      ShowSkill(section, args.GetInt(0));
  }
};
REGISTER(SkillFightWinPanel);
