/*
 * Cuts the received bytes into messages and raises one event for each valid one. The first byte of
 * a message is its opcode, which picks the event from a table built at compile time. The rest is
 * the body, which travels in a NetReceiver. Feeding pauses while a declaration is unhandled or too
 * much waits, so the caller must offer the bytes left in `received` again later.
 */
#include "net/protocol_adapter.h"

#include <array>

#include "base/log.h"
#include "base/text.h"
#include "core/game_event_manager.h"
#include "net/wire/opcodes.h"
#include "net/wire/quicklz.h"

namespace {
constexpr size_t MaxUnpacked = 4 << 20;
// Checked before each message and not within it, so the message that crosses the limit still
// passes and the next one waits.
constexpr int64_t MaxBytesWaiting = 8 << 20;

using enum GameEventTypes;

// Maps each kind of message to its event. Packed kinds use the event of their plain form.
constexpr std::pair<Opcodes, GameEventTypes> handlerTable[] = {
    {StocLoginSuccess, EngineLoginSuccess},
    {StocPropertyTable, EngineDeclarePropertyTable},
    {StocRecordTable, EngineDeclareRecordTable},
    {StocEnterScene, EngineEnterScene},
    {StocAddSceneObject, EngineAddSceneObject},
    {StocRemoveSceneObject, EngineRemoveSceneObject},
    {StocSceneProperty, EngineSetSceneProperty},
    {StocObjectProperty, EngineSetObjectProperty},
    {StocCreateView, EngineCreateView},
    {StocDeleteView, EngineDeleteView},
    {StocViewProperty, EngineSetViewPropery},
    {StocViewAdd, EngineViewAdd},
    {StocViewRemove, EngineViewRemove},
    {StocViewChange, EngineViewChange},
    {StocRecordAddRow, EngineRecordAddRow},
    {StocRecordRemoveRow, EngineRecordRemoveRow},
    {StocRecordSetValue, EngineRecordSetValue},
    {StocRecordClear, EngineRecordClear},
    {StocCustom, EngineServerCustom},
    {StocRelocate, EngineRelocate},
    {StocMove, EngineMove},
    {StocMultiMove, EngineMultiMove},
    {StocMultiObjectProp, EngineSetMultiObjectProp},
    {StocAddMultiSceneObject, EngineAddMultiSceneObject},
    {StocRemoveMultiSceneObject, EngineRemoveMultiSceneObject},
    {StocErrorCode, EngineServerErrorCode},
    {StocIdle, EngineIdle},
    {StocQueue, EngineLoginQueue},
    {StocRoleTransfered, EngineRoleTransfered},
    {StocLoginString, EngineSetLoginString},
    {StocCpAddObject, EngineAddSceneObject},
    {StocCpRecordAddRow, EngineRecordAddRow},
    {StocCpViewAdd, EngineViewAdd},
    {StocCpCustom, EngineServerCustom},
    {StocCpStocMultiMove, EngineMultiMove},
    {StocCpStocMultiProp, EngineSetMultiObjectProp},
    {StocCpAddMultiObject, EngineAddMultiSceneObject},
};

// The opcode is one byte, so 256 entries make each lookup valid without a range check. Opcodes
// that the table doesn't list keep the value-initialized event, and PushReceiverNet relies on this
// being Inavlid to reject them.
constexpr auto eventOf = [] {
  std::array<GameEventTypes, 256> events{};
  for (auto [id, event] : handlerTable) events[int(id)] = event;
  return events;
}();
}  // namespace

// MustWait comes before Next, because a message that is already cut has left `received` and could
// not wait there. It is asked again for each message, since the one before may have been a
// declaration.
void QXProtocolAdapter::FeedData(std::span<const uint8_t>& received) {
  while (!MustWait() && cutter_.Next(received)) Guarded([&] { PushReceiverNet(cutter_.Message()); });
}

// The weak reference turns empty when the last owner lets go of the receiver, so nobody has to
// report that the declaration is handled.
bool QXProtocolAdapter::MustWait() const { return declaration_.Get() || NetReceiver::BytesWaiting() > MaxBytesWaiting; }

void QXProtocolAdapter::PushReceiverNet(std::span<const uint8_t> message) {
  int id = message.empty() ? -1 : message[0];
  constexpr int Least = 32;  // empty messages are logged with the smallest length
  const size_t limit = IsPacked(id) ? MaxPackedBody : MaxBody;
  if (message.empty()) return LogError(Format("message is too long:{0}", {Least}));
  // The limit is for the body, so the opcode byte doesn't count.
  if (message.size() - 1 > limit) return LogError(Format("message is too long:{0}", {int(limit)}));
  GameEventTypes event = eventOf[id];
  if (event == Inavlid) return LogError(Format("Msg redirecting not defined {0}", {id}));

  auto body = message.subspan(1);
  // The receiver outlives this call, so it owns its bytes instead of pointing into the cutter's
  // message.
  std::vector<uint8_t> bytes(body.begin(), body.end());
  if (IsPacked(id) && !Unpack(body, MaxUnpacked, bytes)) {
    return LogError(Format("message {0} cannot be decompressed, its body has {1} bytes", {id, int(body.size())}));
  }
  Ref<NetReceiver> receiver = New<NetReceiver>(id, std::move(bytes));
  // This must happen before the event is raised. Afterwards `receiver` has been moved from, and
  // the messages behind the declaration would not wait for it.
  if (event == EngineDeclarePropertyTable || event == EngineDeclareRecordTable) declaration_ = receiver;
  GameEventManager::RaiseEventSocket(event, std::move(receiver));
}
