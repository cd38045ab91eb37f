#include "features/guild/member_page.h"

struct RewardsAllocatePanelManifest {
  WIDGET(TriggerListener, allocateBtn);
};

// The leader of the champions gives the winner's prize to one member.
class RewardsAllocatePanel : public GuildMemberPage {
  HANDLER(TryAllocate);
  RewardsAllocatePanelManifest ui;
  GuildMemItemInfo chosen;

  void Init() override {
    GuildMemberPage::Init();
    ReadManifest(ui);
  }
  void OnStart() override {
    chosen = {};
    GuildMemberPage::OnStart();
  }
  bool IsChosen(const GuildMemItemInfo& member) const override { return member.m_roleGUID == chosen.m_roleGUID; }
  void Choose(const GuildMemItemInfo& member) override {
    chosen = member;
    page.m_guildMemLVSV->Refresh();
  }
  void TryAllocate() {
    if (chosen.m_roleGUID == 0) return;
    GameItemUtil::CommonMessage({this, [role = chosen.m_roleGUID] { Send(GiveLeaguePrize{role}); }}, {},
        GameItemUtil::GetLanguageThenFormat("guild_prize_to", {PlainText(chosen.m_roleName)}));
  }
};
REGISTER(RewardsAllocatePanel);
