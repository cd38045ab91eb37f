#include "ui/lists/loop_view_pool.h"

// Returns a list's cell to its pool after a while.
class PutItemIntoPool : public Component {
 public:
  FIELD(Ref<LoopViewPool>, itemPool);
  FIELD(float, m_second, 1.0f);

 private:
  void OnEnable() override { StartRoutine(Wait()); }
  void OnDisable() override { StopAllRoutines(); }
  Routine Wait() {
    co_await Seconds(m_second);
    if (itemPool) itemPool->PutItem(Ref<Node>(node));
  }
};
REGISTER(PutItemIntoPool);
