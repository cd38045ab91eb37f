// What the server of the ladder has to say, each by its name: the sheets are all of them.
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
