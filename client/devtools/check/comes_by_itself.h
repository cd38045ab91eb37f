#pragma once  // To allow a panel to cover others for a moment, because it opens by itself: ComesByItself
#include <algorithm>
#include <string_view>

inline bool ComesByItself(std::string_view panel) {
  static constexpr std::string_view panels[] = {"ChaptersPromptPanel", "CutStartEndPanel", "FactionAnimationPanel",
      "FunctionOpenUIPanel", "FunctionShowUIPanel", "HangupExpUIPanel", "OnlineRewardPanel",
      "PromptInitialRechargeUIPanel", "ReceivingFlowersPanel", "SkillOpenUIPanel", "StartTaskPanel", "TaskCameraPanel",
      "TaskChatPanel", "TaskChoosePanel", "TaskReceivePanel", "TaskSectionPanel", "TeamConfirmPanel", "TeamInvitePanel",
      "ToTheTargetPanel", "VIPExperienceUIPanel", "VIPExpiredUIPanel", "AchievementReachUIPanel"};
  return std::ranges::count(panels, panel) > 0;
}
