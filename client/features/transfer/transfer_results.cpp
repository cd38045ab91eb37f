/*
 * Shows the outcome of a finished stage, and the gains and price of a single soul step. The first
 * panel takes a stage number, compares that stage's config row with the one before, and picks a
 * layout by what differs. The second panel looks its step up again whenever it needs it, and
 * redraws when experience or the equipment bag changes. Both read property gains as single
 * numbers, from which one helper takes the name and another the amount.
 */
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
#include "ui/widgets/node_looks.h"

// A gain without a known name yields an empty text, so callers can join it without a check.
static std::string GainName(int64_t gain) { return GameItemUtil::GetPropertyLanguage(gain).value_or(""); }

struct TransferSucceedPanelManifest {
  WIDGET(RenderRotation, PlayerRender);
  WIDGET(Rect, TransferResult);
  WIDGET(Text, SkillBeforeName);
  WIDGET(Text, SkillAfterName);
  WIDGET(Text, SkillBeforeDes);
  WIDGET(Text, SkillAfterDes);
  WIDGET(Rect, GivenSkill);
};

// Celebrates the next stage of the player's profession. Shows the player in the pose of the fighting style, and what
// has changed. Opened with the stage.
class TransferSucceedPanel : public UIBase {
  HANDLER(Icon_Click);
  HANDLER(ClosePanel);
  OPERATION(InitTransferData);
  FIELD(Refs<Text>, AttrAdds);  // the gains, each with its "value"

  TransferSucceedPanelManifest ui;
  Ref<TransferProfessionCfgLoader> stages_ = ConfigManager::Get<TransferProfessionCfgLoader>();
  // Kept for Icon_Click, which runs long after the stage's row has been read; 0 stands for no
  // skill.
  int given_skill_id_ = 0;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    InitTransferData(Given<TellTransfer>().stage);
    ShowInPose(ui.PlayerRender, uiName);
  }
  void OnClose() override { ClearRenderTexture(); }

  void InitTransferData(int stage) {
    // The row before is needed only for the comparison, so stage 3 reads rows 2 and 3.
    const auto before = stages_->GetTransferProfessionCfg(stage - 1), after = stages_->GetTransferProfessionCfg(stage);
    constexpr int last = 4;  // this stage has a text instead of a comparison
    ShowParts(stage == last);
    // The last stage never reaches the comparison. For the others a missing row of the stage
    // itself is logged, while a missing earlier row just skips the comparison.
    if (stage == last) ShowIntroduction();
    else if (!after) LogError(Format("无第{0}转转职信息", {stage}));
    else if (before) ShowChange(*before, *after);

    // Runs after each of the branches above, the last stage included. A missing row gives 0, which
    // hides the skill's slot.
    given_skill_id_ = after ? after->GivenSkill : 0;
    if (given_skill_id_ < 1) SetActive(ui.GivenSkill, false);
    else if (const auto skill = FindSkill(given_skill_id_)) {
      SetPhoto({ui.GivenSkill->node, "skill_icon"}, skill->SkillIcon);
      SetActive(ui.GivenSkill, true);
    }
  }
  void ShowParts(bool isLast) {
    // These parts are switched in both directions, so showing another stage afterwards brings them
    // back.
    for (const Ref<Node>& part : {Ref<Node>(ui.TransferResult->node), Ref<Node>(ui.SkillBeforeName->node),
             Ref<Node>(ui.SkillAfterName->node), GetTargetNode("insignificance/bg/bg (3)"),
             GetTargetNode("insignificance/bg/bg (4)"), GetTargetNode("insignificance/Next")})
      SetActive(part, !isLast);
    for (auto& gain : AttrAdds) SetActive(gain, !isLast);
    SetActive({node, "insignificance/transfer4"}, isLast);
  }
  void ShowIntroduction() {
    SetText({node, "insignificance/transfer4/introduce1"}, GetLanguageText("transfer_ui_02"));
    std::string texts = GetLanguageText("transfer_ui_03");
    for (const char* key : {"transfer_ui_04", "transfer_ui_05", "transfer_ui_06"}) texts += "\n" + GetLanguageText(key);
    SetText({node, "insignificance/transfer4/introduce2"}, texts);
  }
  void ShowSkill(int skill, const Ref<Text>& name, const Ref<Text>& text) {
    // Without a skill row both texts stay as they are.
    if (!FindSkill(skill)) return;
    SetText(name, GetLanguageText(Format("skill_name_{0}", {skill})));
    SetText(text, GetLanguageText(Format("skill_description_{0}", {skill})));
  }
  void ShowChange(const TransferProfessionCfg& before, const TransferProfessionCfg& after) {
    // Picks one of three comparisons: a new attack skill comes first, then the gains of the last
    // part if Point is unchanged, and otherwise the two values of Point.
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
      std::string had, has;
      // Takes the last list of gains. The check for an empty outer list must stay, because back()
      // on an empty vector is undefined.
      for (int gain : after.StagePropAddList.empty() ? std::vector<int>() : after.StagePropAddList.back()) {
        // Both columns get a line for the same gain, so they stay level: a gain of 50 reads +0 on
        // the left and +50 on the right.
        had += GainName(gain) + "<color=#3c9f00>+0</color>\n";
        has += GainName(gain) + "<color=#3c9f00>+" + GameItemUtil::GetProStr(gain) + "</color>\n";
      }
      SetText(ui.SkillBeforeDes, had);
      SetText(ui.SkillAfterDes, has);
    } else {
      SetText(ui.SkillBeforeName, before.Point);
      SetText(ui.SkillAfterName, after.Point);
      for (auto& text : {ui.SkillBeforeDes, ui.SkillAfterDes})
        SetText(text, GetLanguageText("TransferMainPanel_text_11"));
    }
    AddMissing(AttrAdds, after.PropAddList.size());
    // Runs over the texts and not over the gains, so that surplus texts are emptied. With five
    // texts and three gains, the last two become blank.
    for (size_t i = 0; i < AttrAdds.size(); ++i) {
      const bool isThere = i < after.PropAddList.size();
      SetText(AttrAdds[i], isThere ? GainName(after.PropAddList[i]) : "");
      SetText({AttrAdds[i]->node, "value"}, isThere ? "+" + GameItemUtil::GetProStr(after.PropAddList[i]) : "");
    }
  }

  void Icon_Click() { TipsUtil::OnlyShowTipsByID(given_skill_id_); }
  void ClosePanel() { OnDestroyEvent(); }
};
REGISTER(TransferSucceedPanel);

struct TransferTipsPanelManifest {
  WIDGET(Text, name);
  WIDGET(Rect, props);  // from the second child on, contains a text for each gain, with its "num"
  WIDGET(Text, num1);
  WIDGET(Text, num2);
  WIDGET(TriggerListener, exitBtn);
  WIDGET(TriggerListener, awakeBtn);
};

// A step of the soul: its gains and its price, which is paid in soul pieces or experience. Opened with the step's
// number.
class TransferTipsPanel : public UIBase {
  TransferTipsPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.exitBtn, {this, [this] { Close(); }});
    SetBtnClick(ui.awakeBtn, {this, [this] {
      // Checked at the moment of the click, against the current bag and experience. The message
      // carries no choice between the two prices.
      if (CanPay()) Send(WakeSoulStep());
    }});
  }
  void OnStart() override {
    constexpr int opensThem = 6303;
    auto step = Step();
    // Pieces and the lines below dereference the step's row, so a missing row has to leave here.
    if (!step) return Close();
    // Only the step right after the player's last one can be taken: with 4 steps done, the button
    // shows on step 5, and only once the quest is complete.
    SetActive(ui.awakeBtn, step->ID == player_->Get(prop::TransferSoul) + 1 && GameItemUtil::TaskIsComplete(opensThem));
    SetText(ui.name, GetLanguageText(step->Name));
    // The index moves along with the lines, which are requested in the same number as the gains.
    // The 1 skips the first child, which isn't a gain.
    for (size_t i = 0; auto& line : ShowChildren(ui.props->node, int(step->PropList.size()), 1)) {
      const int64_t gain = step->PropList[i++];
      SetText(line, GainName(gain));
      SetText({line, "num"}, "+" + GameItemUtil::GetProStr(gain));
    }
    const auto [piece, needed] = Pieces();
    const int64_t has = player_->Get(prop::PlayerExp);
    auto color = [](bool isMet) { return isMet ? "#1EBD00FF" : "#FF0000FF"; };
    // Each price has its own colour, because meeting either one is enough.
    SetLanguageTextFormat(ui.num1, "text_transfer_4_1", {color(CountOf(piece) >= needed), CountOf(piece), needed});
    SetLanguageTextFormat(
        ui.num2, "text_transfer_4_2", {color(has >= step->EXPSpend), Amount(has), Needed(step->EXPSpend)});
  }
  void Register() override {
    Listen(player_, prop::TransferSoul, {this, &TransferTipsPanel::Close});
    // Reuses the opening code as a redraw, so OnStart must stay repeatable while the panel is
    // open.
    Listen(player_, prop::PlayerExp, {this, &TransferTipsPanel::OnStart});
    Listen(VIEW_ID_EQUIP_BAG, {this, &TransferTipsPanel::OnStart});
  }

  Row<SoulAwakeCfg> Step() {
    return ConfigManager::Get<SoulAwakeCfgLoader>()->GetConfig(Given<TellTransferStep>().step);
  }
  std::pair<int, int> Pieces() {
    int piece = 0, needed = 0;
    // Splits the price text of the row into an item and its count, written through the last two
    // arguments.
    GameItemUtil::SerializeItemString(Step()->SoulDebris, piece, needed);
    return {piece, needed};
  }
  static constexpr int64_t wan = 10'000, yi = 100'000'000;
  std::string Amount(int64_t number) {
    // Up to and including 10,000 the number is written in full. Above that the division cuts the
    // rest off: 25,999 becomes 2 with the unit. Amounts over 100 million go to Needed, which
    // doesn't hand them back, so the two methods can't call each other endlessly.
    if (number <= wan) return std::to_string(number);
    return number <= yi ? std::to_string(number / wan) + GetLanguageText("text_ui_wan") : Needed(number);
  }
  // For prices; the unit 100 million is only used from there on, because smaller prices would show 0.
  std::string Needed(int64_t number) {
    // Differs from Amount at exactly 100 million: a price reads 1 of the large unit, an owned
    // amount 10000 of the small one.
    return number < yi ? Amount(number) : std::to_string(number / yi) + GetLanguageText("text_ui_yi");
  }
  bool CanPay() {
    const auto [piece, needed] = Pieces();
    // Reaching a price exactly counts as enough, in line with the colours in OnStart.
    return CountOf(piece) >= needed || player_->Get(prop::PlayerExp) >= Step()->EXPSpend;
  }
};
REGISTER(TransferTipsPanel);
