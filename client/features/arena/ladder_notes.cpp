// Notes that the ladder's server opens by name. They consist only of their sheets.
#include "ui/panels/ui_base.h"

class CrossServerHonourRewardPanel : public UIBase {};
class CrossServerLadderPanel : public UIBase {};
class CrossServerLntroductionPanel : public UIBase {};
class CrossServerMessagePanel : public UIBase {};
class CrossServerRankAwardpanel : public UIBase {};
class CrossServerWinPanel : public UIBase {};
REGISTER(CrossServerHonourRewardPanel);
REGISTER(CrossServerLadderPanel);
REGISTER(CrossServerLntroductionPanel);
REGISTER(CrossServerMessagePanel);
REGISTER(CrossServerRankAwardpanel);
REGISTER(CrossServerWinPanel);
