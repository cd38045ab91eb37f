#pragma once  // To know whom the player is married to, and the state of heart locks and treasure boxes: Couple
#include <string>

#include "net/net_object_manager.h"
#include "records/friends.h"
#include "ui/widgets/shortcuts.h"

class RenderObject;
class RenderRotation;

// The player and the partner, from the player's properties and list of friends.
namespace Couple {
enum Sex { Woman = 0, Man = 1 };

int Own(const char* property);  // a property of the player, as in Own("love_lock")
int64_t PartnerId();  // 0: not married
inline bool IsMarried() { return PartnerId() > 0; }
FoundRow<Friends> Partner();  // also none if the partner isn't in the list of friends
int SexOf(const Friends& who);
inline void ShowSex(WidgetOf<SImage> photo, int sex) { SetPhoto(photo, Format("icon_role_{0}", {sex + 1})); }

int DaysMarried(double day);  // whole days since `day`; 0 for impossible values
// The days left of a treasure box: "lovebox_day" is the player's own, "lover_lb_day" the partner's. 0: there is none.
int DaysLeft(const char* box);
std::string LockText(int level);  // such as "Stage 3, 4 flowers"

// These resize the picture to fit: a figure, the partner in wedding clothes, or the outline of an unknown partner.
void ShowFigure(const Ref<RenderRotation>& photo, const Ref<RenderObject>& figure);
void ShowPartner(const Ref<RenderRotation>& photo, const std::string& panel, int roleKey, int sex);
void ShowOutline(const Ref<RenderRotation>& photo, int sex);
}  // namespace Couple
