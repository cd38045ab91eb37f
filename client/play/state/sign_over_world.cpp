/*
 * Puts a question before a trip if the tap under way hit a sign that lies over the open world.
 * AsksAtSign takes the tapped node, lets LiesOverWorld judge its panel and position, and uses
 * NameOn to word the question.
 */
#include "play/state/sign_over_world.h"

#include "core/config/panel_tables.h"
#include "core/texts/language.h"
#include "core/texts/markup.h"
#include "platform/widgets/canvas.h"
#include "platform/widgets/graphic.h"
#include "platform/widgets/tap_under_way.h"
#include "ui/panels/panel_manager.h"

// Tasks, bosses and offers lie along the sides, where nobody looks for a way.
static bool LiesOverWorld(const Node& sign) {
  constexpr float side = 0.1f;  // of the screen
  const Ref<UIBase> panel = sign.GetAbove<UIBase>();
  if (!panel || !sign.GetRect() || !ConfigManager::Get<PreloadPanelCfgLoader>()->isPreloadPanel(panel->uiName))
    return false;
  const Box2 area = ScreenArea(*sign.GetRect());
  const float width = PanelManager::uiCamera()->PixelSize().x;
  // On a screen 1000 pixels wide, the sign must begin right of 100 and end left of 900. One that
  // reaches into a margin doesn't count.
  return area.x > side * width && area.x + area.width < (1 - side) * width;
}

static std::string NameOn(const Node& sign) {  // not how long it lasts
  // Captions with a digit, such as "00:30", are passed over.
  for (auto& text : sign.GetAllBelow<Graphic>(false))
    if (const std::string words = text->Caption(); !words.empty() && words.find_first_of("0123456789") == words.npos)
      return words;
  return "";
}

bool AsksAtSign(const Callback<void()>& go) {
  const Ref<Node> sign = TappedNow();
  if (!sign || !LiesOverWorld(*sign)) return false;
  GameItemUtil::CommonMessage(go, {sign.get(), [sign = sign.get()] {
    return sign->IsActiveSelf() ? GameItemUtil::GetLanguageThenFormat("sign_leads", {Markup(NameOn(*sign))}) : "";
  }});
  return true;
}
