#include "features/guild/member_page.h"
#include "net/server_time_manager.h"
#include "properties/guild.h"

struct RewardsAllocatePanelManifest {
  WIDGET(LoopVerticalScrollView, m_guildMemLVSV, FactionMemberCell);
  WIDGET(TriggerListener, exitBtn);
  WIDGET(TriggerListener, allocateBtn);
};

// The leader of the champions gives the winner's prize to one member.
class RewardsAllocatePanel : public UIBase {
  HANDLER(OnClickGuildMemItem);
  RewardsAllocatePanelManifest ui;
  std::vector<GuildMemItemInfo> members;  // those first who are there
  int curSelectIndex = -1;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.exitBtn, {this, [this] { Close(); }});
    SetBtnClick(ui.allocateBtn, {this, [this] { TryAllocate(); }});
    ui.m_guildMemLVSV->SetHandler({this, &RewardsAllocatePanel::ShowMember});
  }
  void OnStart() override {
    curSelectIndex = -1;
    members.clear();
    ui.m_guildMemLVSV->Resume(0);
    Send(SeeGuild{Guild::Own()});
  }
  void Register() override {
    Listen<GuildInfo>({this, [this](const GuildInfo& info) {
      if (info.members.empty()) return;
      members = info.members;
      std::ranges::stable_sort(members, std::greater(), &GuildMemItemInfo::m_roleOnline);
      ui.m_guildMemLVSV->Resume(int(members.size()));
    }});
  }
  void ShowMember(Ref<LoopViewPoolCell> cell, int index) {
    const GuildMemItemInfo& member = members.at(size_t(index));
    auto& its = cell.As<FactionMemberCell>()->ui;
    SetText(its.name, PlainText(member.m_roleName));
    SetText(its.position, Guild::PositionText(member.m_rolePosition));
    SetText(its.level, member.m_roleLevel);
    SetText(its.contribution, member.m_roleWeekContrb);
    SetText(its.time,
        member.m_roleOnline == 1
            ? GetLanguageText("FactionMember_6")
            : ServerTimeManager::ConvertDoubleToDateTime(member.m_roleOffLineTime).ToString("HH:mm:ss"));
    SetActive(its.select, index == curSelectIndex);
    const bool isSelf = member.m_roleGUID == MainPlayer()->Get(prop::RGuid);
    const Color color = isSelf ? Color{0, 1, 0, 1} : Color{150 / 255.0f, 70 / 255.0f, 15 / 255.0f, 1};
    for (auto& text : {its.name, its.position, its.level, its.contribution, its.time}) SetTextColor(text, color);
  }
  void OnClickGuildMemItem(int, Ref<Node> cell) {
    curSelectIndex = Guild::Exists() ? ui.m_guildMemLVSV->GetIndex(cell) : -1;
    ui.m_guildMemLVSV->Refresh();
  }
  void TryAllocate() {
    if (curSelectIndex < 0 || curSelectIndex >= int(members.size())) return;
    const GuildMemItemInfo& chosen = members[size_t(curSelectIndex)];
    const std::string question = "是否将奖励分配给?", translated = GetLanguageText(question);
    std::string text = translated.empty() ? question : translated;
    text.insert(std::min(text.rfind('?'), text.size()), PlainText(chosen.m_roleName));
    GameItemUtil::CommonMessage({this, [role = chosen.m_roleGUID] { Send(GiveLeaguePrize{role}); }}, {}, text);
  }
};
REGISTER(RewardsAllocatePanel);
