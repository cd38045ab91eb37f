#include "figures/render_rotation.h"
#include "figures/style_pose.h"
#include "net/network_manager.h"
#include "properties/role.h"
#include "records/player_records.h"
#include "records/transfers.h"
#include "tables/named.h"
#include "tables/property_texts.h"
#include "tables/skills.h"
#include "tables/transfers.h"
#include "ui/items/consume_helper.h"
#include "ui/items/tips_util.h"
#include "ui/openings/transfer.h"
#include "ui/panel.h"

static std::string Gains(const auto& packed, bool areHad = true) {
  std::string text;
  for (int64_t gain : packed)
    text += (text.empty() ? "" : "\n") + GameItemUtil::GetPropertyLanguage(gain).value_or("") + "<color=#3c9f00>+" +
        (areHad ? GameItemUtil::GetProStr(gain) : "0") + "</color>";
  return text;
}

struct TransferSucceedPanelManifest {
  WIDGET(RenderRotation, PlayerRender);
  WIDGET(Rect, TransferResult);     // what has changed
  WIDGET(Text, SkillBeforeName);
  WIDGET(Text, SkillAfterName);
  WIDGET(Text, SkillBeforeDes);
  WIDGET(Text, SkillAfterDes);
  WIDGET(Text, AttrAdds);
  WIDGET(Text, introduce);          // of the fourth stage
  WIDGET(TriggerListener, GivenSkill);
  WIDGET(SImage, skill_icon);
};

// The player has come a stage further: himself in the pose of his style, and what has changed. Opened with the stage.
class TransferSucceedPanel : public UIBase {
  HANDLER(Icon_Click);
  HANDLER(ClosePanel);

  TransferSucceedPanelManifest ui;
  Ref<TransferProfessionCfgLoader> stages = ConfigManager::Get<TransferProfessionCfgLoader>();
  int given_skill_id = 0;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    InitTransferData(Given<TellTransfer>().stage);
    ShowInPose(ui.PlayerRender, uiName);
  }
  void OnClose() override { ClearRenderTexture(); }

  void InitTransferData(int stage) {
    constexpr int last = 4;
    SetActive(ui.introduce, stage == last);
    SetActive(ui.TransferResult, stage != last);
    std::string texts;
    for (const char* key : {"transfer_ui_02", "transfer_ui_03", "transfer_ui_04", "transfer_ui_05", "transfer_ui_06"})
      texts += (texts.empty() ? "" : "\n") + GetLanguageText(key);
    SetText(ui.introduce, texts);
    auto before = stages->GetTransferProfessionCfg(stage - 1), after = stages->GetTransferProfessionCfg(stage);
    given_skill_id = after ? after->GivenSkill : 0;
    if (given_skill_id < 1) SetActive(ui.GivenSkill, false);
    else if (const auto skill = FindSkill(given_skill_id)) {
      SetPhoto(ui.skill_icon, skill->SkillIcon);
      SetActive(ui.GivenSkill, true);
    }
    if (!after) return LogError(Format("无第{0}转转职信息", {stage}));
    if (before && stage != last) ShowChange(*before, *after);
  }
  void ShowSkill(int skill, const Ref<Text>& name, const Ref<Text>& text) {
    if (!FindSkill(skill)) return;
    SetText(name, GetLanguageText(Format("skill_name_{0}", {skill})));
    SetText(text, GetLanguageText(Format("skill_description_{0}", {skill})));
  }
  void ShowChange(const TransferProfessionCfg& before, const TransferProfessionCfg& after) {
    if (!after.GetAttackSkillList.empty()) {
      if (before.GetAttackSkillList.empty()) {
        SetText(ui.SkillBeforeName, "");
        SetText(ui.SkillBeforeDes, "");
      } else {
        ShowSkill(before.GetAttackSkillList.front().skillID, ui.SkillBeforeName, ui.SkillBeforeDes);
      }
      ShowSkill(after.GetAttackSkillList.front().skillID, ui.SkillAfterName, ui.SkillAfterDes);
    } else if (after.Point == before.Point) {
      SetText(ui.SkillBeforeName, "");
      SetText(ui.SkillAfterName, "");
      const std::vector<int> gains =
          after.StagePropAddList.empty() ? std::vector<int>() : after.StagePropAddList.back();
      SetText(ui.SkillBeforeDes, Gains(gains, false));
      SetText(ui.SkillAfterDes, Gains(gains));
    } else {
      SetText(ui.SkillBeforeName, before.Point);
      SetText(ui.SkillAfterName, after.Point);
      for (auto& text : {ui.SkillBeforeDes, ui.SkillAfterDes})
        SetText(text, GetLanguageText("TransferMainPanel_text_11"));
    }
    SetText(ui.AttrAdds, Gains(after.PropAddList));
  }

  void Icon_Click(int, Ref<Node>) { TipsUtil::OnlyShowTipsByID(given_skill_id); }
  void ClosePanel(int, Ref<Node>) { OnDestroyEvent(); }
};
REGISTER(TransferSucceedPanel);

struct TransferTipsPanelManifest {
  WIDGET(Text, name);
  WIDGET(Text, props);
  WIDGET(Text, num1);
  WIDGET(Text, num2);
  WIDGET(TriggerListener, exitBtn);
  WIDGET(TriggerListener, awakeBtn);
};

// A step of the soul: what it gives, and what it costs: pieces of it, or experience. Opened with its number.
class TransferTipsPanel : public UIBase {
  TransferTipsPanelManifest ui;
  Ref<NetObject> m_player = MainPlayer();

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.exitBtn, {this, [this](int, Ref<Node>) { Close(); }});
    SetBtnClick(ui.awakeBtn, {this, [this](int, Ref<Node>) {
      if (CanPay()) Send(WakeSoulStep());
    }});
  }
  void OnStart() override {
    constexpr int opensThem = 6303;
    auto step = Step();
    if (!step) return Close();
    SetActive(
        ui.awakeBtn, step->ID == m_player->Get(prop::TransferSoul) + 1 && GameItemUtil::TaskIsComplete(opensThem));
    SetText(ui.name, GetLanguageText(step->Name));
    SetText(ui.props, Gains(step->PropList));
    const auto [piece, needed] = Pieces();
    const int64_t has = m_player->Get(prop::PlayerExp);
    auto color = [](bool isMet) { return isMet ? "#1EBD00FF" : "#FF0000FF"; };
    SetLanguageTextFormat(ui.num1, "text_transfer_4_1", {color(CountOf(piece) >= needed), CountOf(piece), needed});
    SetLanguageTextFormat(
        ui.num2, "text_transfer_4_2", {color(has >= step->EXPSpend), Amount(has), Needed(step->EXPSpend)});
  }
  void Register() override {
    Listen(m_player, prop::TransferSoul, {this, &TransferTipsPanel::Close});
    Listen(m_player, prop::PlayerExp, {this, &TransferTipsPanel::OnStart});
    Listen(VIEW_ID_EQUIP_BAG, {this, &TransferTipsPanel::OnStart});
  }

  Row<SoulAwakeCfg> Step() {
    return ConfigManager::Get<SoulAwakeCfgLoader>()->GetConfig(Given<TellTransferStep>().step);
  }
  std::pair<int, int> Pieces() {
    int piece = 0, needed = 0;
    GameItemUtil::SerializeItemString(Step()->SoulDebris, piece, needed);
    return {piece, needed};
  }
  static constexpr int64_t wan = 10'000, yi = 100'000'000;
  std::string Amount(int64_t number) {
    if (number <= wan) return std::to_string(number);
    return number <= yi ? std::to_string(number / wan) + GetLanguageText("text_ui_wan") : Needed(number);
  }
  std::string Needed(int64_t number) {  // of costs that are smaller the first part would say 0
    return number < yi ? Amount(number) : std::to_string(number / yi) + GetLanguageText("text_ui_yi");
  }
  bool CanPay() {
    const auto [piece, needed] = Pieces();
    return CountOf(piece) >= needed || m_player->Get(prop::PlayerExp) >= Step()->EXPSpend;
  }
};
REGISTER(TransferTipsPanel);
